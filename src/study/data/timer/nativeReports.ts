import { askAboutTask } from '../afterRound/askAboutTask'
import { sessionRounds } from '../days/today'
import { storeNativeTimerEvents } from '../device/studyDatabase'
import type { OutboxEvent } from '../records/outboxEvent'
import type { FocusSession, TimerState } from '../records/timer'
import { commitStudyWrite, useStudyStore } from '../store/studyStore'
import { finishTimerStep } from './finishPhase'
import type { NativeTimerSnapshot } from './nativeTimer'
import { claimRound, type HearServer, isRoundOn, isTakenOver, mayActAlone } from './sharedRound'
import { pauseTimerStep, startTimerStep } from './timerActions'
import {
  isPausedOvernight,
  missedCheckin,
  normalizeTimer,
  pausedTimer,
  timerElapsedSeconds,
  timerRemainingSeconds,
  withTimerChange,
} from './timerEngine'
import { inTimerTurn, withoutDoneTask } from './timerTurn'

// The Android app's timer keeps running while the web view sleeps. This module checks and stores what it reports
// afterwards.

const read = useStudyStore.getState

function sessionOfNativeEvent(event: OutboxEvent, timer: TimerState): FocusSession {
  const { elapsed_seconds, rounds, planned_seconds, at } = event.payload
  const elapsedSeconds = Number(elapsed_seconds) || 0
  const earned = typeof rounds === 'number' && rounds >= 0 ? rounds : undefined
  const plannedSeconds = Number(planned_seconds) || timer.focusDurationSeconds
  return {
    id: event.entity_id,
    taskId: timer.taskId,
    bookId: timer.bookId,
    bookRef: timer.bookRef,
    elapsedSeconds,
    isFullPomodoro: (earned ?? 0) > 0 || elapsedSeconds >= plannedSeconds,
    ...(earned === undefined ? {} : { rounds: earned }),
    completedAt: typeof at === 'string' ? at : event.occurred_at,
    syncEventId: event.id,
    synced: false,
  }
}

/** Returns true if the native timer only reports that the round ran out or that its check-in was missed. */
const isAutomatic = ({ state, events }: NativeTimerSnapshot, timer: TimerState) =>
  events.every(({ type, entity_id, payload }) => {
    const hasRunOut = type === 'focus.complete' && Number(payload.elapsed_seconds) >= timer.durationSeconds
    return entity_id === timer.sessionId && (hasRunOut || (type === 'focus.pause' && state?.checkinMissed))
  })

/**
 * The native timer ends and pauses a round without asking the server, so the question is asked here. Resolves to false
 * if its report must be discarded, because the student has paused or confirmed the round on another device, or may
 * have.
 */
export async function isNativeReportValid(report: NativeTimerSnapshot, hearServer: HearServer): Promise<boolean> {
  const before = read().timer
  const last = report.events.at(-1)
  if (!last || !isRoundOn(before) || !isAutomatic(report, before)) return true
  if (!(await mayActAlone(before, hearServer))) return false
  const { timer } = read()
  if (!isRoundOn(timer) || timer.sessionId !== before.sessionId) return true
  // The few seconds allow for the rounding of two devices.
  const at = Date.parse(last.occurred_at) + 5000
  return timer.status === 'running' && (timerRemainingSeconds(timer, at) <= 0 || missedCheckin(timer, at) !== null)
}

/**
 * The student may pause a round in the evening and resume it from the notification in the morning. The native timer then
 * goes on with the same round, whose minutes would all count for the morning. Returns the timer as it stood over night and
 * the events before and after, or null if there was no such night.
 */
function nightOf(timer: TimerState, events: readonly OutboxEvent[]) {
  const ofRound = events.filter(({ entity_id }) => entity_id === timer.sessionId)
  const resume = ofRound.find(({ type }) => type === 'focus.resume')
  if (!resume) return null
  const before = events.slice(0, events.indexOf(resume))
  const pause = before.findLast(({ type }) => type === 'focus.pause')
  const pausedAt = Date.parse(pause?.occurred_at ?? '')
  const seconds = Number(pause?.payload.elapsed_seconds) || timerElapsedSeconds(timer, pausedAt)
  const paused = pause ? withTimerChange(timer, pausedTimer(timer, seconds, pausedAt), pausedAt) : timer
  const isOver = isPausedOvernight(paused, Date.parse(resume.occurred_at))
  return isOver ? { paused, before, after: events.slice(before.length) } : null
}

/** Does what the student did in the notification as if she had done it in the app. */
async function repeatEvent({ type, occurred_at }: OutboxEvent) {
  const at = Date.parse(occurred_at)
  if (type === 'focus.resume') await startTimerStep(at)
  if (type === 'focus.pause') await pauseTimerStep(at, missedCheckin(read().timer, at))
  if (type === 'focus.complete') await finishTimerStep(at, false, false)
}

/**
 * Stores what the Android app's timer did while the web view was asleep. Returns the ids of the events that the native
 * timer may now delete, which are none unless the write was committed.
 */
export function applyNativeTimerState({ state, events }: NativeTimerSnapshot): Promise<string[]> {
  return inTimerTurn(async () => {
    const known = read()
    const night = nightOf(known.timer, events)
    if (night) {
      const saved = await storeNativeTimerEvents(night.paused, night.before, [])
      if (!saved) return []
      commitStudyWrite(saved, () => ({ timer: night.paused }), night.before.length)
      for (const event of night.after) await repeatEvent(event)
      return events.map(({ id }) => id)
    }
    // The native timer keeps what it doesn't know. So after a pause of its own, this could be the time of an earlier one.
    const sent = state && normalizeTimer({ ...state, pausedAt: null })
    const timer = sent && sent.updatedAt > known.timer.updatedAt ? sent : known.timer
    // The native timer still holds the result of events that `isNativeReportValid` has rejected.
    if (!events.length && (timer === known.timer || isTakenOver(known.timer))) return []

    if (events.some(({ type }) => type === 'focus.resume' || type === 'focus.checkin')) claimRound()
    const completions = events.filter(event => event.type === 'focus.complete')
    const sessions = completions.map(event => sessionOfNativeEvent(event, timer))
    const next = withoutDoneTask(timer)
    // Rounds that are already completed here stay as they are, and the database queues no second event for them.
    const marked = isAutomatic({ state, events }, known.timer)
      ? events.map(event => ({ ...event, isAutomatic: true }))
      : events
    const saved = await storeNativeTimerEvents(next, marked, sessions)
    const fresh = saved ? sessions.filter(session => !known.sessions.some(other => other.id === session.id)) : []
    const queued = saved ? events.length - sessions.length + fresh.length : 0
    commitStudyWrite(saved, state => ({ timer: next, sessions: [...state.sessions, ...fresh] }), queued)
    const ended = fresh.find(session => session.id === known.timer.sessionId)
    if (ended) askAboutTask(known, ended.elapsedSeconds, sessionRounds(ended))
    return saved ? events.map(event => event.id) : []
  })
}
