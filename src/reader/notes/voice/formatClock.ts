/*
 * Formats milliseconds as minutes and two-digit seconds in Persian digits, where 65,400 gives
 * minute 1 and second 05, and negative times count as zero.
 */
import { formatPersianNumber } from '@/core/format/persian'
import { pad2Persian } from '@/study/shared/timerFormat'

export function formatClock(ms: number) {
  const seconds = Math.max(0, Math.round(ms / 1000))
  return `${formatPersianNumber(Math.floor(seconds / 60))}:${pad2Persian(seconds % 60)}`
}
