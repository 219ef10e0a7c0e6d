import { canOpenBook } from '@/books/status/bookStatus'
import { bookShortTitle } from '@/books/store/bookLookup'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useLocalDay } from '@/core/time/useLocalDay'
import { useRecentThreads } from '@/zerivu/chat/recentThreads'
import { homeLineInput } from '@/zerivu/homeLine'

export function useHomeLineInput(shelfBooks: readonly BookRecord[], grade: string | null) {
  // The tutor's line proposes something to do with one of these books.
  const titles = shelfBooks.filter(canOpenBook).map(bookShortTitle)
  return homeLineInput(useRecentThreads(), titles, grade, useLocalDay())
}
