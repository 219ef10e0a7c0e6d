import { askAboutTask } from '../afterRound/askAboutTask'
import { sessionRounds } from '../days/today'
import { storeNativeTimerEvents } from '../device/studyDatabase'
import type { OutboxEvent } from '../records/outboxEvent'
import type { FocusSession, TimerState } from '../records/timer'
import { commitStudyWrite, type StudyState, useStudyStore } from '../store/studyStore'
import { finishedRound } from './finishedRound'
import { type NativeTimerSnapshot, setNativeTimerState } from './nativeTimer'
import { beginWith, type Rounds, recount } from './recount'
import { claimRound, type HearServer, isRoundOn, isTakenOver, mayActAlone } from './sharedRound'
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

/** Returns the timer's round as these events of the native timer have left it. */
function roundAfter(timer: TimerState, events: readonly OutboxEvent[]): TimerState {
  const last = events.findLast(({ type }) => type === 'focus.pause' || type === 'focus.resume')
  const checkedBlocks = timer.checkedBlocks + events.filter(({ type }) => type === 'focus.checkin').length
  if (!last) return { ...timer, checkedBlocks }
  const at = Date.parse(last.occurred_at)
  const elapsedSeconds = Number(last.payload.elapsed_seconds) || timerElapsedSeconds(timer, at)
  const round = pausedTimer({ ...timer, checkedBlocks }, elapsedSeconds, at)
  const isPause = last.type === 'focus.pause'
  return isPause ? round : { ...round, status: 'running', segmentStartedAt: last.occurred_at, pausedAt: null }
}

/**
 * The student may pause a round in the evening, and go on with it or end it from the notification in the morning. The
 * native timer knows of no days, so all minutes would count for the morning. Here the round ends in the evening, and what
 * was done since is a new one.
 */
function divideAtNight({ timer, sessions }: StudyState, report: Rounds, now: number): Rounds {
  const { events } = report
  // If the page was closed before the native timer had its answer, the same events come again.
  const isBegun = ({ id }: OutboxEvent) => timer.sessionId === id || sessions.some(session => session.id === id)
  const begun = events.find(event => event.type === 'focus.resume' && isBegun(event))
  if (begun) {
    const round = { ...timer, sessionId: begun.id }
    return recount(begun, -Number(begun.payload.elapsed_seconds), round, report, now)
  }

  const place = events.findIndex(({ type, entity_id, occurred_at }, index) => {
    const isTurn = entity_id === timer.sessionId && (type === 'focus.resume' || type === 'focus.complete')
    return isTurn && isPausedOvernight(roundAfter(timer, events.slice(0, index)), Date.parse(occurred_at))
  })
  const turn = events[place]
  if (!turn) return report
  const earlier = events.slice(0, place)
  const paused = roundAfter(timer, earlier)
  const evening = finishedRound(paused, turn.entity_id, paused.elapsedSeconds, paused.pausedAt!)
  if (turn.type === 'focus.complete')
    return { ...report, sessions: [evening.session], events: [...earlier, evening.event] }
  const resumed = roundAfter(timer, [...earlier, turn])
  const morning = beginWith(turn, resumed, { ...report, events: events.slice(place) }, now)
  return {
    timer: morning.timer,
    sessions: [evening.session, ...morning.sessions],
    events: [...earlier, evening.event, ...morning.events],
  }
}

/**
 * Stores what the Android app's timer did while the web view was asleep. Returns the ids of the events that the native
 * timer may now delete, which are none unless the write was committed.
 */
export function applyNativeTimerState({ state, events: reported }: NativeTimerSnapshot): Promise<string[]> {
  return inTimerTurn(async now => {
    const known = read()
    // The native timer keeps what it doesn't know. So after a pause of its own, this could be the time of an earlier one.
    const sent = state && normalizeTimer({ ...state, pausedAt: null })
    const newest = sent && sent.updatedAt > known.timer.updatedAt ? sent : known.timer
    // The native timer still holds the result of events that `isNativeReportValid` has rejected.
    if (!reported.length && (newest === known.timer || isTakenOver(known.timer))) return []

    if (reported.some(({ type }) => type === 'focus.resume' || type === 'focus.checkin')) claimRound()
    const isByItself = isAutomatic({ state, events: reported }, known.timer)
    const marked = reported.map(event => ({
      ...event,
      isAutomatic: isByItself,
      createdAt: Date.parse(event.occurred_at),
    }))
    const ended = marked
      .filter(({ type }) => type === 'focus.complete')
      .map(event => sessionOfNativeEvent(event, newest))
    const whole = { timer: newest, sessions: ended, events: marked }
    const report = divideAtNight(known, whole, now)
    const { sessions, events } = report
    const isRoundNew = report.timer !== newest
    const timer = withoutDoneTask(isRoundNew ? withTimerChange(report.timer, {}, now) : newest)
    // Rounds that are already completed here stay as they are, and the database queues no second event for them.
    const saved = await storeNativeTimerEvents(timer, events, sessions)
    // The events come again, and can only be divided anew if the round of the evening is still there.
    if (!saved && report !== whole) return []
    const fresh = saved ? sessions.filter(session => !known.sessions.some(other => other.id === session.id)) : []
    const queued = saved ? events.length - sessions.length + fresh.length : 0
    commitStudyWrite(saved, state => ({ timer, sessions: [...state.sessions, ...fresh] }), queued)
    if (isRoundNew) void setNativeTimerState(timer)
    const round = fresh.find(session => session.id === known.timer.sessionId)
    if (round && !isRoundNew) askAboutTask(known, round.elapsedSeconds, sessionRounds(round))
    return saved ? reported.map(event => event.id) : []
  })
}
