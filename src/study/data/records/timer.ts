import { z } from 'zod'
import { count, counted, intOrNull, off, text, textOrNull } from '@/core/records/fields'
import {
  defaultFocusRules,
  defaultStudyPreferences,
  type FocusRules,
  focusSecondsForMode,
  type StudyPreferences,
  type TimerMode,
  timerModeField,
} from './preferences'

export type TimerPhase = 'focus' | 'short' | 'long'
export type TimerStatus = 'idle' | 'running' | 'paused'

export interface TimerState {
  id: 'timer'
  mode: TimerMode
  phase: TimerPhase
  status: TimerStatus
  /** The full length of the current phase. */
  durationSeconds: number
  focusDurationSeconds: number
  shortBreakDurationSeconds: number
  longBreakDurationSeconds: number
  longBreakEvery: number
  autoStartFocus: false
  autoStartBreaks: boolean
  /**
   * While the timer runs, this holds only the time before the current segment (the stretch since the last start or
   * resume). Otherwise it holds all the elapsed time of the phase. `timerElapsedSeconds` returns the live value.
   */
  elapsedSeconds: number
  /** The number of stopwatch check-ins that the student has confirmed in this round. */
  checkedBlocks: number
  checkinMissed: boolean
  /** The time from one stopwatch check-in to the next. */
  blockSeconds: number
  /** How long a check-in may stay unanswered before the stopwatch pauses itself. */
  checkinGraceSeconds: number
  /** The study time that earns one round on a countdown or a stopwatch. */
  rewardBlockSeconds: number
  startedAt: string | null
  /** The start and the planned end of the current segment. Both are null unless the timer is running. */
  segmentStartedAt: string | null
  endsAt: string | null
  /** Until when a paused phase was studied, in epoch milliseconds. It is null unless the timer is paused. */
  pausedAt: number | null
  /** The id of the focus round. The break that follows the round keeps it. */
  sessionId: string | null
  taskId: string | null
  bookId: number | null
  bookRef: string | null
  bookLabel: string | null
  topicId: string | null
  topicLabel: string | null
  completedFocuses: number
  /** The id of the round that was just finished or reset. It keeps that round from being finished twice. */
  finalizedSessionId: string | null
  /** The time of the last change in epoch milliseconds. When two copies of the timer differ, the newer one wins. */
  updatedAt: number
}

/** Returns the timer fields that are copied from the preferences. */
export function timerLengths(preferences: StudyPreferences) {
  return {
    focusDurationSeconds: 60 * preferences.focus_minutes,
    shortBreakDurationSeconds: 60 * preferences.short_break_minutes,
    longBreakDurationSeconds: 60 * preferences.long_break_minutes,
    longBreakEvery: preferences.long_break_every,
    autoStartFocus: false as const,
    autoStartBreaks: preferences.auto_start_breaks,
  }
}

export function timerBlocks(rules: FocusRules) {
  return {
    blockSeconds: 60 * rules.checkin_minutes,
    checkinGraceSeconds: 60 * rules.checkin_grace_minutes,
    rewardBlockSeconds: 60 * rules.block_minutes,
  }
}

/** Nothing is chosen to be studied. */
export const noTarget = {
  taskId: null,
  bookId: null,
  bookRef: null,
  bookLabel: null,
  topicId: null,
  topicLabel: null,
}

export function createIdleTimer(preferences: StudyPreferences = defaultStudyPreferences): TimerState {
  return {
    id: 'timer',
    mode: preferences.timer_mode,
    phase: 'focus',
    status: 'idle',
    durationSeconds: focusSecondsForMode(preferences.timer_mode, preferences),
    ...timerLengths(preferences),
    elapsedSeconds: 0,
    checkedBlocks: 0,
    checkinMissed: false,
    ...timerBlocks(defaultFocusRules),
    startedAt: null,
    segmentStartedAt: null,
    endsAt: null,
    pausedAt: null,
    sessionId: null,
    ...noTarget,
    completedFocuses: 0,
    finalizedSessionId: null,
    updatedAt: Date.now(),
  }
}

/** A focus round finished on this device. */
export interface FocusSession {
  /** The timer's sessionId. */
  id: string
  /** It is missing in rounds that an older version stored. */
  taskId?: string | null
  bookId: number | null
  bookRef: string | null
  elapsedSeconds: number
  isFullPomodoro: boolean
  /** The number of rounds earned. It may be missing if the native timer finished the session. */
  rounds?: number
  completedAt: string
  /** The id of the `focus.complete` event that reports this round to the server. */
  syncEventId: string
  /** True once the server has acknowledged the round. */
  synced: boolean
  /** When the acknowledgement arrived, in epoch milliseconds. */
  syncedAt?: number
}

export const activeSessionSchema = z.object({
  id: text,
  status: z.enum(['running', 'paused', 'completed', 'cancelled', 'superseded']),
  mode: timerModeField,
  task_id: textOrNull,
  book_id: intOrNull,
  book_ref: textOrNull,
  book_label: textOrNull,
  topic_id: textOrNull,
  topic_label: textOrNull,
  planned_seconds: z.int().min(60),
  elapsed_seconds: count,
  started_at: text,
  segment_started_at: textOrNull,
  ends_at: textOrNull,
  completed_at: textOrNull,
  is_full_pomodoro: off,
  rounds: counted,
  checked_blocks: counted,
})
export type ActiveSession = z.infer<typeof activeSessionSchema>
