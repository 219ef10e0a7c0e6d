import type { BookRecord } from './bookRecord'

type BookGate = (book: BookRecord) => boolean

let isLocked: BookGate = () => false

/**
 * Core can't import the books area, so that area registers its check here. The callback returns true for a book that
 * can't be opened yet, and also shows the student why.
 */
export function registerBookGate(showBookLockNotice: BookGate) {
  isLocked = showBookLockNotice
}

export const isBookLocked: BookGate = book => isLocked(book)
