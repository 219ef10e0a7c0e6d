import { clamp } from '@/core/clamp'
import type { OutboxEvent } from '../records/outboxEvent'
import type { FocusSession, TimerState } from '../records/timer'
import { isRoundOn } from './sharedRound'
import { startEvent } from './timerActions'
import { iso, rewardRounds, studiedUntil, timerElapsedSeconds } from './timerEngine'

// Puts right what this device has counted, when it turns out that its round had another count, or was over.

/** What this device holds of the student's rounds, with the unsent events of the timer. */
export interface Rounds {
  timer: TimerState
  sessions: FocusSession[]
  events: OutboxEvent[]
}

/** Puts all that was done here since the press on this round, with so many more seconds. */
export function recount(
  press: OutboxEvent,
  moreSeconds: number,
  round: TimerState,
  { timer, sessions, events }: Rounds,
  now: number,
): Rounds {
  const isOfRound = ({ entity_id }: OutboxEvent) => entity_id === press.entity_id
  const since = events.filter(event => isOfRound(event) && event.createdAt >= press.createdAt)
  const recounted = since.map((event): OutboxEvent => {
    const isEnd = event === press && event.type === 'focus.complete'
    const at = isEnd ? iso(studiedUntil(round, event.createdAt)) : event.occurred_at
    const { elapsed_seconds, rounds, ...payload } = event.payload
    const seconds = Math.max(0, Number(elapsed_seconds) + moreSeconds)
    const count = elapsed_seconds === undefined ? {} : { elapsed_seconds: seconds }
    return { ...event, entity_id: round.sessionId!, occurred_at: at, payload: { ...payload, ...count, at } }
  })
  const checkedBlocks = round.checkedBlocks + since.filter(({ type }) => type === 'focus.checkin').length
  const isOn = isRoundOn(timer) && timer.sessionId === press.entity_id
  return {
    timer: isOn ? recountTimer(timer, moreSeconds, round, now) : timer,
    sessions: sessions.map(session => {
      const end = recounted.find(({ id }) => id === session.syncEventId)
      if (!end) return session
      const elapsedSeconds = Number(end.payload.elapsed_seconds)
      const rounds = rewardRounds({ ...round, checkedBlocks }, elapsedSeconds)
      const result = { elapsedSeconds, rounds, isFullPomodoro: rounds > 0, completedAt: end.occurred_at }
      return { ...session, ...result, id: end.entity_id }
    }),
    events: [...events.filter(event => !isOfRound(event)), ...recounted],
  }
}

/**
 * Makes a round of its own of what was done here since the press, because the older round was over. The press has left the
 * timer as it is in `after`.
 */
export function beginWith(press: OutboxEvent, after: TimerState, local: Rounds, now: number): Rounds {
  const { id, createdAt, occurred_at } = press
  const shownSeconds = timerElapsedSeconds(after, createdAt)
  // It still ends when the screen has said.
  const durationSeconds = after.durationSeconds - (after.mode === 'stopwatch' ? 0 : shownSeconds)
  const own = { ...after, sessionId: id, startedAt: occurred_at, durationSeconds }
  const round = recountTimer(after, -shownSeconds, own, createdAt)
  const settled = recount(press, -shownSeconds, round, local, now)
  // The start keeps the id of the press, so that the server takes it only once.
  const start = { ...startEvent(round, true, Date.parse(occurred_at)), id, createdAt }
  return { ...settled, events: settled.events.map(event => (event.id === id ? start : event)) }
}

/** Returns the timer on this round, with so many more seconds. A segment that would then count below zero begins later. */
export function recountTimer(timer: TimerState, moreSeconds: number, round: TimerState, now: number): TimerState {
  const { sessionId, startedAt, durationSeconds } = round
  const seconds = timer.elapsedSeconds + moreSeconds
  const elapsedSeconds = clamp(seconds, 0, durationSeconds)
  const next = { ...timer, sessionId, startedAt, durationSeconds, elapsedSeconds }
  if (timer.segmentStartedAt) {
    const begunAt = Date.parse(timer.segmentStartedAt) - 1000 * Math.min(0, seconds)
    next.segmentStartedAt = iso(begunAt)
    next.endsAt = iso(begunAt + 1000 * (durationSeconds - elapsedSeconds))
  }
  return { ...next, checkedBlocks: Math.floor(timerElapsedSeconds(next, now) / timer.blockSeconds) }
}
