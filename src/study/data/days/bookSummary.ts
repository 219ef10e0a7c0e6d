import { useQuery } from '@tanstack/react-query'
import { apiFetch } from '@/core/api/apiFetch'
import { type BookStudySummary, bookStudySummarySchema } from '../records/replies'
import type { FocusSession } from '../records/timer'
import { useStudyStore } from '../store/studyStore'
import { isCountedIn, sessionRounds } from './today'

async function fetchBookSummary(ref: string) {
  return bookStudySummarySchema.parse(await apiFetch(`/api/v1/study/books/${encodeURIComponent(ref)}/summary`))
}

/**
 * Returns the server's totals for a book plus this device's rounds that they don't include yet. `answeredAt` is when
 * the summary arrived. Without a summary, all of the given rounds are counted.
 */
export function bookTotals(
  ref: string,
  summary: BookStudySummary | null,
  sessions: readonly FocusSession[],
  answeredAt = Date.now(),
): BookStudySummary {
  const own = summary ? sessions.filter(session => !isCountedIn(session, answeredAt)) : sessions
  const base = summary ?? {
    book_id: sessions[0]?.bookId ?? 0,
    book_ref: ref,
    focus_seconds: 0,
    completed_pomodoros: 0,
    last_studied_at: null,
  }
  const studiedAt = [base.last_studied_at, ...own.map(session => session.completedAt)].filter(time => time !== null)
  return {
    ...base,
    focus_seconds: own.reduce((total, session) => total + session.elapsedSeconds, base.focus_seconds),
    completed_pomodoros: own.reduce((total, session) => total + sessionRounds(session), base.completed_pomodoros),
    last_studied_at: studiedAt.sort().at(-1) ?? null,
  }
}

export function useBookStudySummary(ref: string | null | undefined): {
  data: BookStudySummary | null
  /** Some round of the book has not reached the server yet. */
  pending: boolean
  /** No total is known: the server hasn't answered yet or is out of reach, and this device has no round of the book. */
  isLoading: boolean
} {
  const allSessions = useStudyStore(state => state.sessions)
  const summary = useQuery({
    queryKey: ['study', 'book-summary', ref],
    queryFn: () => fetchBookSummary(ref!),
    enabled: Boolean(ref),
    staleTime: 30_000,
  })
  if (!ref) return { data: null, pending: false, isLoading: false }
  const sessions = allSessions.filter(session => session.bookRef === ref)
  return {
    data: bookTotals(ref, summary.data ?? null, sessions, summary.dataUpdatedAt),
    pending: sessions.some(session => !session.synced),
    isLoading: !summary.data && sessions.length === 0,
  }
}
