import { bookShortTitle } from '@/books/store/bookLookup'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useLocalDay } from '@/study/room/streak/useLocalDay'
import { homeLineInput } from '@/zerivu/homeLine'
import { useSavedThreads } from '../homeSources'

export function useHomeLineInput(shelfBooks: readonly BookRecord[], grade: string | null) {
  return homeLineInput(useSavedThreads(), shelfBooks.map(bookShortTitle), grade, useLocalDay())
}
