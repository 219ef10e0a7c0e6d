import type { BookRecord } from './bookRecord'

type BookGate = (book: BookRecord) => boolean

let isLocked: BookGate = () => false

/** The books area says which books are not ready; asked about one, it also tells the student why. */
export function registerBookGate(showBookLockNotice: BookGate) {
  isLocked = showBookLockNotice
}

export const isBookLocked: BookGate = book => isLocked(book)
