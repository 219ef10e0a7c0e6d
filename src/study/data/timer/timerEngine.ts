import { clamp } from '@/core/clamp'
import { minuteMs } from '@/core/time/durations'
import { tehranDayKey } from '../days/calendar'
import {
  defaultFocusRules,
  focusSecondsForMode,
  type StudyPreferences,
  stopwatchCapSeconds,
  type TimerMode,
  timerModes,
} from '../records/preferences'
import {
  createIdleTimer,
  type TimerPhase,
  type TimerState,
  type TimerStatus,
  timerBlocks,
  timerLengths,
} from '../records/timer'

// This module holds the arithmetic of the focus timer. Time is computed from stored instants and never from counted
// ticks, so it stays correct when the page is throttled, asleep or closed.

/** The next moment at which a stopwatch asks whether the student is still there. */
export interface CheckinWindow {
  /** The number of the check-in within the round, starting at 1. */
  block: number
  /** The round's elapsed time, in seconds, at which the check-in is due. */
  boundary: number
  dueAt: number
  deadline: number
}

/** Formats an instant as the timer and its events store it. */
export const iso = (instant: number) => new Date(instant).toISOString()

export function phaseDurationSeconds(phase: TimerPhase, preferences: StudyPreferences, mode: TimerMode = 'pomodoro') {
  if (phase === 'short') return 60 * preferences.short_break_minutes
  if (phase === 'long') return 60 * preferences.long_break_minutes
  return focusSecondsForMode(mode, preferences)
}

const oneOf = <T>(values: readonly T[], value: unknown, otherwise: T) =>
  values.includes(value as T) ? (value as T) : otherwise

const instantOrNull = (value: unknown) => (typeof value === 'string' && !Number.isNaN(Date.parse(value)) ? value : null)

/** Repairs a timer record that an earlier version stored or the server sent back. */
export function normalizeTimer(record: Partial<Record<keyof TimerState, unknown>>): TimerState {
  const idle = createIdleTimer()
  const timer = { ...idle, updatedAt: 0, ...record } as TimerState
  const positive = (value: unknown, otherwise: number) => (Number(value) > 0 ? Number(value) : otherwise)
  const blocks = timerBlocks(defaultFocusRules)
  const segmentStartedAt = instantOrNull(timer.segmentStartedAt)
  const stated = oneOf<TimerStatus>(['idle', 'running', 'paused'], timer.status, 'idle')
  // A running timer without a segment start could never advance, so it is treated as paused.
  const status = stated === 'running' && !segmentStartedAt ? 'paused' : stated
  const mode = oneOf(timerModes, timer.mode, 'pomodoro')
  const startedAt = instantOrNull(timer.startedAt)
  const elapsedSeconds = positive(timer.elapsedSeconds, 0)
  const updatedAt = positive(timer.updatedAt, 0)
  // A window that still runs an earlier version resumes the round and pauses it again, and leaves the time of the first
  // pause as it was. That is then too early for what has been studied.
  const isOldPause = Number(record.pausedAt) < Date.parse(startedAt ?? '') + 1000 * elapsedSeconds
  return {
    ...timer,
    id: 'timer',
    mode,
    phase: oneOf(['focus', 'short', 'long'], timer.phase, 'focus'),
    status,
    startedAt,
    segmentStartedAt,
    endsAt: instantOrNull(timer.endsAt),
    // Where it isn't known, the pause was the last change.
    pausedAt: status === 'paused' ? (isOldPause ? updatedAt : positive(record.pausedAt, updatedAt)) || null : null,
    durationSeconds: mode === 'stopwatch' ? stopwatchCapSeconds : positive(timer.durationSeconds, idle.durationSeconds),
    elapsedSeconds,
    checkedBlocks: positive(record.checkedBlocks, 0),
    checkinMissed: Boolean(timer.checkinMissed),
    // A record without an interval of its own asks as often as it rewards, and not as seldom as a new round.
    blockSeconds: positive(record.blockSeconds, blocks.rewardBlockSeconds),
    rewardBlockSeconds: positive(record.rewardBlockSeconds, blocks.rewardBlockSeconds),
    checkinGraceSeconds: positive(record.checkinGraceSeconds, blocks.checkinGraceSeconds),
    updatedAt,
  }
}

export function timerElapsedSeconds(timer: TimerState, now = Date.now()) {
  if (timer.status !== 'running' || !timer.segmentStartedAt)
    return clamp(timer.elapsedSeconds, 0, timer.durationSeconds)
  const segmentSeconds = Math.max(0, Math.floor((now - Date.parse(timer.segmentStartedAt)) / 1000))
  return Math.min(timer.elapsedSeconds + segmentSeconds, timer.durationSeconds)
}

export function timerRemainingSeconds(timer: TimerState, now = Date.now()) {
  if (timer.status === 'running' && timer.endsAt)
    return clamp(Math.ceil((Date.parse(timer.endsAt) - now) / 1000), 0, timer.durationSeconds)
  return Math.max(0, timer.durationSeconds - timerElapsedSeconds(timer, now))
}

/**
 * Returns until when the student has studied in the current phase. It may be ended much later, but its minutes belong
 * to the day on which they were studied.
 */
export function studiedUntil({ pausedAt, endsAt }: TimerState, now: number) {
  return Math.min(now, pausedAt ?? (endsAt ? Date.parse(endsAt) : now))
}

/** A short pause around midnight doesn't break a round in two. */
const longPauseMs = 15 * minuteMs

/**
 * Returns true for a focus round that has been paused since an earlier day. If it went on, its minutes would all count for
 * today.
 */
export const isPausedOvernight = ({ status, phase, pausedAt }: TimerState, now: number) =>
  status === 'paused' &&
  phase === 'focus' &&
  pausedAt !== null &&
  now - pausedAt > longPauseMs &&
  tehranDayKey(pausedAt) < tehranDayKey(now)

export const isStopwatchFocus = (timer: TimerState) => timer.mode === 'stopwatch' && timer.phase === 'focus'

export function nextCheckin(timer: TimerState): CheckinWindow | null {
  if (!isStopwatchFocus(timer) || timer.status !== 'running' || !timer.segmentStartedAt) return null
  const block = timer.checkedBlocks + 1
  const boundary = block * timer.blockSeconds
  if (boundary >= timer.durationSeconds) return null
  const dueAt = Date.parse(timer.segmentStartedAt) + 1000 * (boundary - timer.elapsedSeconds)
  return { block, boundary, dueAt, deadline: dueAt + 1000 * timer.checkinGraceSeconds }
}

/** Returns the check-in whose deadline passed without an answer before the stopwatch ran out, or null. */
export function missedCheckin(timer: TimerState, now: number) {
  const checkin = nextCheckin(timer)
  const endsAt = timer.endsAt ? Date.parse(timer.endsAt) : Number.POSITIVE_INFINITY
  return checkin && now >= checkin.deadline && checkin.deadline <= endsAt ? checkin : null
}

/** Returns true if the timer has to be paused or ended without the student. */
export const isTimerDue = (timer: TimerState, now: number) =>
  timer.status === 'running' && (missedCheckin(timer, now) !== null || timerRemainingSeconds(timer, now) <= 0)

/**
 * Returns true if `passedSeconds` has reached the next unconfirmed check-in, but not the one after it, and `seconds` is
 * still within that check-in's grace period.
 */
function justPassedCheckin(timer: TimerState, passedSeconds: number, seconds: number) {
  const blocks = Math.floor(passedSeconds / timer.blockSeconds)
  return blocks === timer.checkedBlocks + 1 && seconds - blocks * timer.blockSeconds <= timer.checkinGraceSeconds
}

/**
 * Returns true if a stopwatch was paused at an unconfirmed check-in or within its grace period. Resuming it then counts
 * as confirming the check-in.
 */
export function isInCheckinWindow(timer: TimerState) {
  const seconds = timer.elapsedSeconds
  return timer.mode === 'stopwatch' && seconds > 0 && justPassedCheckin(timer, seconds, seconds)
}

/** Returns how many rounds a focus phase earns if it ends after `elapsedSeconds`. */
export function rewardRounds(timer: TimerState, elapsedSeconds: number, graceElapsedSeconds = elapsedSeconds) {
  if (timer.phase !== 'focus') return 0
  if (timer.mode === 'stopwatch') {
    const confirmed = timer.checkedBlocks + (justPassedCheckin(timer, elapsedSeconds, graceElapsedSeconds) ? 1 : 0)
    // Time after the first unconfirmed check-in does not count.
    const countedSeconds = Math.min(elapsedSeconds, (confirmed + 1) * timer.blockSeconds)
    return Math.floor(countedSeconds / timer.rewardBlockSeconds)
  }
  if (elapsedSeconds < timer.durationSeconds) return 0
  return timer.mode === 'countdown' ? Math.max(1, Math.floor(timer.durationSeconds / timer.rewardBlockSeconds)) : 1
}

/**
 * Applies a change and always raises `updatedAt`, even after the clock was set back. The newer copy of the timer wins
 * everywhere, so a change with an older timestamp would be lost.
 */
export function withTimerChange(timer: TimerState, change: Partial<TimerState>, now: number): TimerState {
  return { ...timer, ...change, updatedAt: Math.max(now, timer.updatedAt + 1) }
}

/** Returns the timer as it stands when it is paused with this count. */
export const pausedTimer = (timer: TimerState, elapsedSeconds: number, pausedAt: number): TimerState => ({
  ...timer,
  status: 'paused',
  elapsedSeconds,
  segmentStartedAt: null,
  endsAt: null,
  pausedAt,
})

/** Returns the phase that follows when the current one runs to its end. */
export function nextTimerPhase(timer: TimerState, preferences: StudyPreferences): TimerPhase {
  if (timer.mode !== 'pomodoro' || timer.phase !== 'focus') return 'focus'
  return (timer.completedFocuses + 1) % preferences.long_break_every === 0 ? 'long' : 'short'
}

export function enterTimerPhase(timer: TimerState, phase: TimerPhase, preferences: StudyPreferences): TimerState {
  return {
    ...timer,
    ...timerLengths(preferences),
    phase,
    status: 'idle',
    durationSeconds: phaseDurationSeconds(phase, preferences, timer.mode),
    elapsedSeconds: 0,
    checkedBlocks: 0,
    checkinMissed: false,
    startedAt: null,
    segmentStartedAt: null,
    endsAt: null,
    pausedAt: null,
    sessionId: phase === 'focus' ? null : timer.sessionId,
    finalizedSessionId: null,
    updatedAt: Date.now(),
  }
}

/**
 * Returns true for a break of an earlier day that was never begun. The new day starts with a round instead. Around
 * midnight the break still has its time.
 */
export function isOldBreak({ status, phase, durationSeconds, updatedAt }: TimerState, now: number) {
  const isOver = updatedAt + 1000 * durationSeconds <= now
  return status === 'idle' && phase !== 'focus' && isOver && tehranDayKey(updatedAt) < tehranDayKey(now)
}

/** Returns the timer ready for a round, and still knowing that the round before the break is over. */
export const leaveBreak = (timer: TimerState, preferences: StudyPreferences): TimerState => ({
  ...enterTimerPhase(timer, 'focus', preferences),
  finalizedSessionId: timer.sessionId,
  updatedAt: timer.updatedAt,
})

export function switchTimerMode(timer: TimerState, mode: TimerMode, preferences: StudyPreferences): TimerState {
  return { ...enterTimerPhase({ ...timer, mode }, 'focus', preferences), completedFocuses: 0 }
}

/** An idle timer takes the mode and length of the preferences. Any other takes them only for the coming phases. */
export function timerUnderPreferences(timer: TimerState, preferences: StudyPreferences, now: number): TimerState {
  const isIdle = timer.status === 'idle'
  const mode = preferences.timer_mode
  const next = isIdle && timer.mode !== mode ? switchTimerMode(timer, mode, preferences) : timer
  const durationSeconds = isIdle ? phaseDurationSeconds(next.phase, preferences, mode) : next.durationSeconds
  return withTimerChange(timer, { ...next, ...timerLengths(preferences), durationSeconds }, now)
}
