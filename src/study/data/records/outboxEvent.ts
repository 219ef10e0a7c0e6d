import { getStudyDeviceId } from '@/core/owner/deviceId'
import { randomId } from '@/core/randomId'
import type { TimerState } from './timer'

/** What the server is told of a change. It stays in an outbox until the server acknowledges its id. */
export interface OutboxEvent {
  id: string
  device_id: string
  type: string
  entity_id: string
  occurred_at: string
  payload: Record<string, unknown>
  /** Orders the outbox; never sent. */
  createdAt: number
}

/**
 * When a record is changed now. The server keeps the later of two changes, so this one must be later than the last,
 * also on a device whose clock is behind that of the one before, or was set back.
 */
export function changeTimeAfter(lastChange: string | null | undefined, now = Date.now()) {
  return Math.max(now, (Date.parse(lastChange ?? '') || 0) + 1)
}

let lastCreatedAt = 0

export function makeOutboxEvent(
  type: string,
  entityId: string,
  payload: Record<string, unknown>,
  time = Date.now(),
): OutboxEvent {
  // Events made within one millisecond, or after the clock was set back, still leave in their order.
  lastCreatedAt = Math.max(time, lastCreatedAt + 1)
  return {
    id: randomId(),
    device_id: getStudyDeviceId(),
    type,
    entity_id: entityId,
    occurred_at: new Date(time).toISOString(),
    payload,
    createdAt: lastCreatedAt,
  }
}

/** The timer as it stands after the events of the same write, and so later than all of them. */
export function makeTimerSnapshot(timer: TimerState, events: readonly OutboxEvent[]): OutboxEvent {
  const snapshot = makeOutboxEvent('timer.snapshot', 'study-timer', { ...timer })
  const latest = Math.max(snapshot.createdAt - 1, ...events.map(event => event.createdAt))
  return { ...snapshot, createdAt: latest + 1 }
}
