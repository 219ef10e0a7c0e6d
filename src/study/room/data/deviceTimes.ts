import { isRecord } from '@/core/api/readBody'

/** A smaller difference is left alone, since it may come from a slow network and would change with every answer. */
const noticeableMs = 5_000

/** How far the device is ahead of the server. Answers that don't tell the server's time are moved by the last known. */
let skewMs = 0

/**
 * Moves an answer's instants onto the device's clock. The clock of a phone may be wrong by hours, and the room counts
 * people's study time on from the answer's `server_time`.
 */
export function toDeviceTimes(answer: unknown, now = Date.now()): unknown {
  const serverTime = isRecord(answer) ? Date.parse(String(answer.server_time)) : Number.NaN
  const measuredMs = now - serverTime
  if (Math.abs(measuredMs - skewMs) > noticeableMs) skewMs = Math.abs(measuredMs) > noticeableMs ? measuredMs : 0
  return skewMs === 0 ? answer : shift(answer)
}

function shift(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(shift)
  if (!isRecord(value)) return value
  return Object.fromEntries(Object.entries(value).map(([key, field]) => [key, shiftField(key, field)]))
}

/** A league's start is shown as a day of the week. It is a midnight, so moving it a little would name another day. */
const isMoved = (key: string) => key === 'server_time' || (key.endsWith('_at') && key !== 'starts_at')

function shiftField(key: string, field: unknown) {
  if (typeof field !== 'string') return shift(field)
  const instant = isMoved(key) ? Date.parse(field) : Number.NaN
  return Number.isNaN(instant) ? field : new Date(instant + skewMs).toISOString()
}
