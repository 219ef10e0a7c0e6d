/*
 * Creates the one shared holder of spare copies for notes.
 */
import { createSpareCopies } from '@/core/storage/spareCopies'
import type { StudyNote } from './studyNote'

export const spareNotes = createSpareCopies<StudyNote>('study.reader.spare-note.')
