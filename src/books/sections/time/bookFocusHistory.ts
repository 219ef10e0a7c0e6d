import { tehranDayNumber } from '@/core/time/tehranDays'
import type { FocusSession } from '@/study/data/records/timer'
import { useStudyStore } from '@/study/data/store/studyStore'

export interface BookFocusEntry {
  id: string
  /** When the session ended, in epoch milliseconds. */
  at: number
  seconds: number
  full: boolean
}

const recentCount = 6

function bookFocusHistory(sessions: readonly FocusSession[], bookId: number | undefined) {
  const entries = sessions
    .filter(session => session.bookId === bookId && session.elapsedSeconds > 0)
    .map(
      ({ id, completedAt, elapsedSeconds, isFullPomodoro }): BookFocusEntry => ({
        id,
        at: Date.parse(completedAt),
        seconds: elapsedSeconds,
        full: isFullPomodoro,
      }),
    )
    .filter(entry => Number.isFinite(entry.at))
    .sort((a, b) => b.at - a.at)
  return {
    days: new Set(entries.map(entry => tehranDayNumber(entry.at))).size,
    since: entries.at(-1)?.at ?? null,
    recent: entries.slice(0, recentCount),
  }
}

/** Returns what this device knows of the focus sessions on a book. `bookId` is its id in the catalogue. */
export function useBookFocusHistory(bookId: number | undefined) {
  const sessions = useStudyStore(state => state.sessions)
  return bookFocusHistory(sessions, bookId)
}
