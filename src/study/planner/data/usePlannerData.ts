import { useMemo } from 'react'
import { useLibraryBooks } from '@/library/data/libraryQueries'
import type { CatalogBook } from '@/library/data/libraryRecords'
import { useTodayKey } from '../../data/days/today'
import { useStudyStore } from '../../data/store/studyStore'
import { useStudyHistory } from '../../room/streak/useStudyHistory'
import { usualDailyCapacity } from '../plannerTime'
import { type AgendaOf, createAgendas } from './agendas'
import { createStudyLog, type StudyLog } from './studyLog'
import { useAwaitedPlan } from './useAwaitedPlan'

/** What the panes, the week review and the sheets all need. It is computed once for all of them. */
export interface PlannerData {
  today: string
  /** Why an empty list may not be called empty. */
  awaited: ReturnType<typeof useAwaitedPlan>
  roundMinutes: number
  /** The minutes that the student usually manages in a day. It is null while the history is too short. */
  capacity: number | null
  agendaOf: AgendaOf
  log: StudyLog
  catalogue: readonly CatalogBook[]
  bookLabel: (bookId: number) => string | null
}

export const catalogBookLabel = (book: CatalogBook) => book.short_label || book.label

export function usePlannerData(): PlannerData {
  const today = useTodayKey()
  const tasks = useStudyStore(state => state.tasks)
  const routines = useStudyStore(state => state.routines)
  const sessions = useStudyStore(state => state.sessions)
  const roundMinutes = useStudyStore(state => state.preferences.focus_minutes)
  const { days } = useStudyHistory()
  const { books: catalogue } = useLibraryBooks()
  const awaited = useAwaitedPlan()

  const agendaOf = useMemo(() => createAgendas(tasks, routines, today), [tasks, routines, today])
  const log = useMemo(() => createStudyLog(sessions, days), [sessions, days])
  const capacity = usualDailyCapacity(days.slice(-15, -1).map(day => Math.round(day.focus_seconds / 60)))

  function bookLabel(bookId: number) {
    const book = catalogue.find(({ id }) => id === bookId)
    return book ? catalogBookLabel(book) : null
  }
  return { today, awaited, roundMinutes, capacity, agendaOf, log, catalogue, bookLabel }
}
