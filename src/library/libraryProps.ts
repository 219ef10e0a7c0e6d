/*
 * The books a library screen shows, their loading state, and its way to open one.
 */
import type { BookRecord } from '@/core/nav/bookRecord'

export interface LibraryScreenProps {
  books: BookRecord[]
  booksLoading: boolean
  onOpenBook: (book: BookRecord) => void
}
