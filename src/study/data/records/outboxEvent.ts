import { getStudyDeviceId } from '@/core/owner/deviceId'
import { randomId } from '@/core/randomId'
import type { TimerState } from './timer'

/** Describes one change to the server. The event stays in an outbox until the server acknowledges its id. */
export interface OutboxEvent {
  id: string
  device_id: string
  type: string
  entity_id: string
  occurred_at: string
  payload: Record<string, unknown>
  /**
   * The fields that the event has changed, with their values from before. The payload has the whole record, so this
   * tells what must not undo a change of another device. It is never sent.
   */
  before?: Record<string, unknown>
  /** How often the change has been made anew, because another device had overwritten it. It is never sent. */
  repeats?: number
  /** True if the device has stopped or dated a round without the student. It is never sent. */
  isAutomatic?: boolean
  /** The outbox is sorted by this field, which `putEvents` raises where necessary. It is never sent. */
  createdAt: number
}

/**
 * Returns the timestamp for a change that is made now. The server keeps the later of two changes, so the result is
 * always later than the record's last change, even if this device's clock was set back or is behind the clock of the
 * device that made that change.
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
  // The value always rises, so that events keep their order within one millisecond or after the clock was set back.
  lastCreatedAt = Math.max(Date.now(), lastCreatedAt + 1)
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

/** The settings are one record. */
export const settingsId = 'study-preferences'

/** Makes the event that carries the whole timer state. It must be queued after the events that led to that state. */
export const makeTimerSnapshot = (timer: TimerState) => makeOutboxEvent('timer.snapshot', 'study-timer', { ...timer })
