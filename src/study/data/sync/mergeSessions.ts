import { tehranDayKey } from '../days/calendar'
import { sessionSecondsOnDay } from '../days/today'
import type { OutboxEvent } from '../records/outboxEvent'
import type { StudyBootstrap } from '../records/replies'
import type { FocusSession } from '../records/timer'
import { openSession } from './mergeTimer'

// The screens add this device's rounds to the server's totals until they are `synced`. This module keeps that sum true
// when an acknowledgement is lost, or when another device has ended the same round.

/**
 * Returns true if the server has closed a round whose end it has not acknowledged, so that its totals already hold all
 * that the round will add. That is so when the server knows the round and no longer calls it open.
 */
function isClosed(session: FocusSession, unsent: readonly OutboxEvent[], reply: StudyBootstrap) {
  if (openSession(reply)?.id === session.id) return false
  if (!unsent.some(event => event.type === 'focus.start' && event.entity_id === session.id)) return true
  // The start is unacknowledged too. If the server holds a snapshot that was queued after the end, it has taken both.
  const end = unsent.find(event => event.id === session.syncEventId)
  return unsent.some(
    ({ type, payload, createdAt }) =>
      type === 'timer.snapshot' &&
      payload.updatedAt === reply.timer_snapshot?.updatedAt &&
      createdAt > (end?.createdAt ?? createdAt),
  )
}

/** The server may round its totals. */
const toleranceSeconds = 60

/** Returns by how much this device's counted rounds exceed the server's totals on the days that a round touches. */
function uncountedSeconds(session: FocusSession, sessions: readonly FocusSession[], reply: StudyBootstrap) {
  const end = Date.parse(session.completedAt)
  if (!end) return 0
  const touched = [tehranDayKey(end), tehranDayKey(end - 1000 * session.elapsedSeconds)]
  let excessSeconds = 0
  for (const { date, focus_seconds } of reply.days.filter(day => touched.includes(day.date))) {
    for (const other of sessions) if (other.synced) excessSeconds += sessionSecondsOnDay(other, date)
    excessSeconds -= focus_seconds
  }
  return excessSeconds > toleranceSeconds ? Math.min(excessSeconds, session.elapsedSeconds) : 0
}

/**
 * Marks the rounds that the server has closed, and cuts those in `settled` down to what it has counted. A round that
 * another device had already ended or reset is acknowledged like any other, but adds nothing.
 */
export function mergeSessions(
  local: FocusSession[],
  { unsent, settled }: Record<'unsent' | 'settled', readonly OutboxEvent[]>,
  reply: StudyBootstrap,
  receivedAt: number,
): FocusSession[] {
  const acknowledged = new Set(settled.map(event => event.id))
  const sessions = [...local]
  for (const [index, session] of local.entries()) {
    if (acknowledged.has(session.syncEventId)) {
      const elapsedSeconds = session.elapsedSeconds - uncountedSeconds(session, sessions, reply)
      if (elapsedSeconds < session.elapsedSeconds)
        sessions[index] = { ...session, elapsedSeconds, rounds: 0, isFullPomodoro: false }
    } else if (!session.synced && isClosed(session, unsent, reply)) {
      sessions[index] = { ...session, synced: true, syncedAt: receivedAt }
    }
  }
  return sessions
}
