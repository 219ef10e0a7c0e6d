import { bookShortTitle } from '@/books/store/bookLookup'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useLocalDay } from '@/study/room/streak/useLocalDay'
import { homeLineInput, type SavedThread } from './homeLine'

// The tutor keeps no conversations yet.
const threads: SavedThread[] = []

export function useHomeLineInput(shelfBooks: readonly BookRecord[], grade: string | null) {
  return homeLineInput(threads, shelfBooks.map(bookShortTitle), grade, useLocalDay())
}
