import { create } from 'zustand'
import type { BookChapter } from '@/books/progress/bookChapters'

/** Asks the root screen to open the reading log for one section of a budget. */
export interface ExamLogRequest {
  bookRef: string
  topicIds: string[]
  subject: string
}

export const useExamLogRequest = create<{ request: ExamLogRequest | null; close: () => void }>()(set => ({
  request: null,
  close: () => set({ request: null }),
}))

/** Keeps the listed chapters whole, and of the others only the listed goftars. Without ids it keeps everything. */
export function filterChaptersByTopics(chapters: BookChapter[], topicIds: readonly string[]): BookChapter[] {
  if (!topicIds.length) return chapters
  return chapters.flatMap(chapter => {
    if (topicIds.includes(chapter.id)) return chapter
    const goftars = chapter.goftars.filter(({ id }) => topicIds.includes(id))
    return goftars.length ? { ...chapter, goftars } : []
  })
}
