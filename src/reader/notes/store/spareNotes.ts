import { z } from 'zod'
import { readStored, removeStored, storedKeys, writeStored } from '@/core/storage/localStore'
import type { StudyNote } from './studyNote'

// The browser aborts a database write that is still waiting for its turn when the page goes away. localStorage is
// written at once and has an allowance of its own, so a note that the database may not get waits there as a spare copy.

const prefix = 'study.reader.spare-note.'

const identity = z.object({ id: z.string(), bookId: z.string(), updatedAt: z.number() })
const spareSchema = z.custom<StudyNote>(value => identity.safeParse(value).success)

export const writeSpareNote = (note: StudyNote) => writeStored(prefix + note.id, note)

export const readSpareNotes = () => storedKeys(prefix).flatMap(key => readStored(key, spareSchema) ?? [])

/** Removes the note's spare copy, unless that was changed after the given time. */
export function dropSpareNote(id: string, upTo = Number.POSITIVE_INFINITY) {
  const spare = readStored(prefix + id, spareSchema)
  if (spare && spare.updatedAt <= upTo) removeStored(prefix + id)
}
