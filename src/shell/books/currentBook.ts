import type { BookRecord } from '@/core/nav/bookRecord'

/** A stack entry holds its book as it was when the page opened. The catalogue may have changed it since. */
export const currentBook = (opened: BookRecord, books: readonly BookRecord[]) =>
  books.find(book => book.id === opened.id) ?? opened
