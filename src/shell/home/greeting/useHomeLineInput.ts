import { bookShortTitle } from '@/books/store/bookLookup'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useLocalDay } from '@/study/room/streak/useLocalDay'
import { useRecentThreads } from '@/zerivu/chat/recentThreads'
import { homeLineInput } from '@/zerivu/homeLine'

export function useHomeLineInput(shelfBooks: readonly BookRecord[], grade: string | null) {
  return homeLineInput(useRecentThreads(), shelfBooks.map(bookShortTitle), grade, useLocalDay())
}
