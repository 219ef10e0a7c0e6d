import { clamp } from '@/core/clamp'
import { dayMs, hourMs, minuteMs } from '@/core/time/durations'

const renewEarlyMs = 5 * minuteMs

/**
 * Returns how long to wait before links that end at `expiresAt` are fetched again, which is five minutes before their
 * end. A browser takes a delay above some 24 days for 0, and an unreadable date gives none at all. Either would fetch
 * without a pause, so the wait is always between a minute and a day.
 */
export function linkRenewalDelayMs(expiresAt: string, now = Date.now()) {
  const left = Date.parse(expiresAt) - now - renewEarlyMs
  return Number.isNaN(left) ? hourMs : clamp(left, minuteMs, dayMs)
}
