import { dayMs, hourMs, minuteMs } from '@/core/time/durations'
import type { Occasion } from './occasionRecords'

// Every `now` in this file is the device's time. Adding the occasion's `skew` gives the server's, which alone decides.

export interface OccasionInfo {
  slug: string
  theme: string
  title: string
  subtitle: string
  giftLabel: string
  minVelmor: number
  maxVelmor: number
  announceAt: number | null
  startsAt: number
  endsAt: number
  /** How many ms the server's clock is ahead of the device's. */
  skew: number
}

/** `at` is the device's time at which the record arrived. */
export const toOccasionInfo = (record: Occasion, at: number): OccasionInfo => ({
  slug: record.slug,
  theme: record.theme,
  title: record.title,
  subtitle: record.subtitle,
  giftLabel: record.gift_label,
  minVelmor: record.min_velmor,
  maxVelmor: record.max_velmor,
  announceAt: record.announce_at === null ? null : Date.parse(record.announce_at),
  startsAt: Date.parse(record.starts_at),
  endsAt: Date.parse(record.ends_at),
  skew: Date.parse(record.server_time) - at,
})

export function occasionStage({ announceAt, startsAt, endsAt, skew }: OccasionInfo, now: number) {
  const serverNow = now + skew
  // An instant that didn't parse is NaN, which fails these comparisons and so hides the occasion.
  const isShown = serverNow >= Math.min(announceAt ?? startsAt, startsAt) && serverNow < endsAt
  if (!isShown) return 'hidden'
  return serverNow < startsAt ? 'announced' : 'open'
}

/** Returns the time until the countdown texts may next change, or null once the occasion has nothing ahead. */
export function nextTickDelayMs({ startsAt, endsAt, skew }: OccasionInfo, now: number) {
  const ahead = [startsAt, endsAt].filter(instant => instant > now + skew)
  if (!ahead.length) return null
  const nearest = Math.min(...ahead)
  const leftMs = nearest - now - skew
  const unitMs = nearest === startsAt && leftMs < hourMs ? minuteMs : hourMs
  return Math.max(1000, leftMs % unitMs || unitMs)
}

type DigitFormat = (value: number) => string

export function openingCountdownText({ startsAt, skew }: OccasionInfo, now: number, digits: DigitFormat) {
  const leftMs = startsAt - now - skew
  const count = (unitMs: number) => digits(Math.ceil(leftMs / unitMs))
  if (leftMs <= minuteMs) return 'همین الان باز می‌شه'
  if (leftMs < hourMs) return `${count(minuteMs)} دقیقه دیگه باز می‌شه`
  if (leftMs < dayMs) return `${count(hourMs)} ساعت دیگه باز می‌شه`
  return `${count(dayMs)} روز دیگه باز می‌شه`
}

export function endingCountdownText({ endsAt, skew }: OccasionInfo, now: number, digits: DigitFormat) {
  const leftMs = endsAt - now - skew
  if (leftMs <= hourMs) return 'آخرین ساعت'
  if (leftMs < dayMs) return `فقط ${digits(Math.ceil(leftMs / hourMs))} ساعت دیگه`
  return `فقط ${digits(Math.ceil(leftMs / dayMs))} روز دیگه`
}
