import { createSpareCopies } from '@/core/storage/spareCopies'
import type { PageMark } from './pageMark'

export const spareMarks = createSpareCopies<PageMark>('study.reader.spare-mark.')
