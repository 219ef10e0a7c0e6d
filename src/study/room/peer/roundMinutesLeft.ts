import { minuteMs } from '@/core/time/durations'
import { longestFocusMinutes } from '../../data/records/preferences'
import type { RoomCard } from '../data/roomCard'

const fewestMinutes = 5

/**
 * Returns the minutes left in a person's round, or null if it isn't worth joining any more. The card arrived at
 * `loadedAt`; both instants in it are by the server's clock, so a wrong clock on the device does no harm.
 */
export function roundMinutesLeft(
  { activity, ends_at, server_time }: Pick<RoomCard, 'activity' | 'ends_at' | 'server_time'>,
  loadedAt: number,
  now: number,
) {
  if (activity !== 'focus' || !ends_at) return null
  const leftMs = Date.parse(ends_at) - Date.parse(server_time) - Math.max(0, now - loadedAt)
  const minutes = Math.round(leftMs / minuteMs)
  return minutes >= fewestMinutes ? Math.min(minutes, longestFocusMinutes) : null
}
