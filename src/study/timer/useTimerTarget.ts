import { useStore } from 'zustand'
import type { BookRecord } from '@/core/nav/bookRecord'
import { tehranDayKey } from '../data/days/calendar'
import { useTodayKey } from '../data/days/today'
import type { StudyTask } from '../data/records/tasks'
import type { TimerState } from '../data/records/timer'
import { useStudyStore } from '../data/store/studyStore'
import { focusWorkDayStore, freeStudyStore } from '../shared/studyPageState'
import type { TargetKind } from './controls/TimerTargetCard'

export interface TimerTarget {
  /** Null: the student has not said what the round is for. */
  kind: TargetKind | null
  title: string | null
  subtitle: string | null
  task: StudyTask | null
  book: BookRecord | null
  /** Chosen on an earlier day. */
  isStale: boolean
}

type TargetFields = Pick<TimerState, 'taskId' | 'bookRef' | 'bookLabel' | 'status' | 'phase' | 'updatedAt'>

interface Surroundings {
  tasks: readonly StudyTask[]
  books: readonly BookRecord[]
  /** Free study was chosen. */
  free: boolean
  /** Null on a device that is new to the student. */
  workDay: string | null
  today: string
}

export function timerTarget(
  { taskId, bookRef, bookLabel, status, phase, updatedAt }: TargetFields,
  { tasks, books, free, workDay, today }: Surroundings,
): TimerTarget {
  const task = tasks.find(({ id }) => id === taskId) ?? null
  // After a reload, only a round that runs on nothing still tells that free study was chosen.
  const isFree = free || (phase === 'focus' && status !== 'idle')
  const kind = task ? 'task' : bookRef ? 'book' : isFree ? 'free' : null
  // The timer itself may come from another device, and then its last change tells the day.
  const chosenOn = workDay ?? tehranDayKey(updatedAt)
  const isStale = (kind === 'task' || kind === 'book') && !free && chosenOn !== today
  const asksAgain = isStale && status === 'idle'
  return {
    kind,
    title: kind && (task?.title ?? bookLabel ?? 'کار یا مطالعهٔ آزاد'),
    subtitle: asksAgain ? 'مال دیروزه؛ با «شروع» دوباره می‌پرسیم' : (task?.topic_label ?? task?.book_label ?? null),
    task,
    book: books.find(({ id }) => id === (task ? task.book_ref : bookRef)) ?? null,
    isStale,
  }
}

export function useTimerTarget(timer: TimerState, books: readonly BookRecord[]): TimerTarget {
  const tasks = useStudyStore(state => state.tasks)
  const free = useStore(freeStudyStore, state => state.free)
  const workDay = useStore(focusWorkDayStore, state => state.day)
  return timerTarget(timer, { tasks, books, free, workDay, today: useTodayKey() })
}
