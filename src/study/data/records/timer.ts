import { z } from 'zod'
import { count, counted, intOrNull, off, text, textOrNull } from './fields'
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
  /** Of the current phase. */
  durationSeconds: number
  focusDurationSeconds: number
  shortBreakDurationSeconds: number
  longBreakDurationSeconds: number
  longBreakEvery: number
  autoStartFocus: false
  autoStartBreaks: boolean
  /** While running, the seconds before the running segment; otherwise all of the phase. */
  elapsedSeconds: number
  /** Stopwatch check-ins confirmed. */
  checkedBlocks: number
  checkinMissed: boolean
  /** From one stopwatch check-in to the next. */
  blockSeconds: number
  checkinGraceSeconds: number
  rewardBlockSeconds: number
  startedAt: string | null
  /** Start and planned end of the running segment; null unless running. */
  segmentStartedAt: string | null
  endsAt: string | null
  /** The focus round; it stays through the break that follows. */
  sessionId: string | null
  taskId: string | null
  bookId: number | null
  bookRef: string | null
  bookLabel: string | null
  topicId: string | null
  topicLabel: string | null
  completedFocuses: number
  /** The round last finished or reset, so that it is never finished twice. */
  finalizedSessionId: string | null
  /** In ms; the newer record wins where two meet. */
  updatedAt: number
}

/** What a timer takes over from the preferences. */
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
    sessionId: null,
    taskId: null,
    bookId: null,
    bookRef: null,
    bookLabel: null,
    topicId: null,
    topicLabel: null,
    completedFocuses: 0,
    finalizedSessionId: null,
    updatedAt: Date.now(),
  }
}

/** A focus round finished on this device. */
export interface FocusSession {
  /** The timer's sessionId. */
  id: string
  bookId: number | null
  bookRef: string | null
  elapsedSeconds: number
  isFullPomodoro: boolean
  /** Rounds earned; missing on some that the native timer finished. */
  rounds?: number
  completedAt: string
  syncEventId: string
  /** The server has counted it, and since when, in ms. */
  synced: boolean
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
