import { bookGradeNumbers } from '@/books/store/bookLookup'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { HandoutEntry } from '../data/libraryRecords'

export const isHandoutReadable = ({ resource }: HandoutEntry) => resource.owned || !resource.locked

export const handoutChapterLine = (entry: HandoutEntry) => entry.resource.handout?.chapter_label || entry.topic_label

export const handoutGradesOf = (entry: HandoutEntry, book: BookRecord | null) =>
  book ? bookGradeNumbers(book) : entry.grades
