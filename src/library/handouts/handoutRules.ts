/*
 * Answers the questions that handout views share: whether an entry can be read, what it costs and
 * how it is labelled.
 */
import { bookGradeNumbers } from '@/books/store/bookLookup'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { HandoutEntry } from '../data/libraryRecords'

/** Finds a handout's book by its ref. Returns null when the catalogue doesn't list it. */
export type BookOf = (ref: string) => BookRecord | null

/**
 * Owning a handout outweighs its lock.
 */
export const isHandoutReadable = ({ resource }: HandoutEntry) => resource.owned || !resource.locked

/**
 * `||` also passes over an empty label.
 */
export const handoutChapterLine = (entry: HandoutEntry) => entry.resource.handout?.chapter_label || entry.topic_label

/**
 * A listed book's grades replace the entry's own, even when it has none.
 */
export const handoutGradesOf = (entry: HandoutEntry, book: BookRecord | null) =>
  book ? bookGradeNumbers(book) : entry.grades

export const handoutPrice = (entry: HandoutEntry) => entry.resource.handout?.price_velmor ?? 0

export const handoutBookLabel = (entry: HandoutEntry) => entry.book_short_label || entry.book_label

export const handoutStats = ({ resource: { handout } }: HandoutEntry) => [
  { count: handout?.question_count ?? 0, noun: 'سؤال' },
  { count: handout?.card_count ?? 0, noun: 'کارت مرور' },
  { count: handout?.minutes ?? 0, noun: 'دقیقه' },
]
