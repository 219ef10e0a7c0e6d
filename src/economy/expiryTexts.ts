import { toPersianDigits } from '@/core/format/persian'
import { formatPersianDayMonth, formatTimeOfDay } from '@/core/format/times'
import { dayMs, hourMs, minuteMs } from '@/core/time/durations'
import { localDaysBetween } from '@/core/time/localDays'
import type { EconomyConfig } from './economyRecords'
import type { GiftLotSummary } from './walletSummary'

const weekDays = ['یکشنبه', 'دوشنبه', 'سه‌شنبه', 'چهارشنبه', 'پنجشنبه', 'جمعه', 'شنبه']

/** Names a day within the coming week. */
export function comingDayName(time: number, now = Date.now()) {
  const days = localDaysBetween(now, time)
  if (days <= 0) return 'امروز'
  return days === 1 ? 'فردا' : weekDays[new Date(time).getDay()]
}

export interface ExpiryText {
  text: string
  /** Within a day. */
  soon: boolean
  /** Within three days. */
  near: boolean
}

export function lotExpiryText(time: number, now = Date.now()): ExpiryText {
  const leftMs = time - now
  return { text: expiryPhrase(time, now), soon: leftMs < dayMs, near: leftMs <= 3 * dayMs }
}

function expiryPhrase(time: number, now: number) {
  if (time - now < hourMs) return 'تا کمتر از یک ساعت دیگه'
  const clock = formatTimeOfDay(time)
  const days = localDaysBetween(now, time)
  if (days <= 0) return `تا ساعت ${clock}`
  if (days === 1) return `تا فردا ${clock}`
  return `تا ${days < 7 ? comingDayName(time, now) : formatPersianDayMonth(time)}`
}

export function timeLeftText(time: number, now = Date.now()) {
  const leftMs = time - now
  if (leftMs < hourMs) return 'کمتر از یک ساعت'
  if (leftMs < dayMs) return `${toPersianDigits(Math.floor(leftMs / hourMs))} ساعت`
  return `${toPersianDigits(localDaysBetween(now, time))} روز`
}

export function giftExpiryText({ total, soonest }: GiftLotSummary, now = Date.now()): ExpiryText {
  const expiry = lotExpiryText(soonest.at, now)
  if (soonest.amount >= total) return expiry
  return { ...expiry, text: `${toPersianDigits(soonest.amount)} تاش ${expiry.text}` }
}

type Settings = EconomyConfig['settings']

/** Days that velmor of a source stays valid; 0 when it does not expire. */
export function expiryDaysSetting(settings: Settings, source: string) {
  const days = Number(settings[`velmor.expiry_days.${source}`] ?? 0)
  return Number.isFinite(days) && days > 0 ? days : 0
}

export function expiryDaysText(settings: Settings, source: string) {
  const days = expiryDaysSetting(settings, source)
  if (!days) return null
  return days > 7 && days <= 28 && days % 7 === 0 ? `${toPersianDigits(days / 7)} هفته` : `${toPersianDigits(days)} روز`
}

export function durationText(milliseconds: number) {
  const minutes = Math.max(1, Math.round(milliseconds / minuteMs))
  const units = [
    { name: 'هفته', length: 10_080, from: 10_080 },
    { name: 'روز', length: 1440, from: 2880 },
    { name: 'ساعت', length: 60, from: 60 },
    { name: 'دقیقه', length: 1, from: 1 },
  ]
  const unit = units.find(({ length, from }) => minutes >= from && minutes % length === 0)!
  if (minutes === 10_080) return unit.name
  return `${toPersianDigits(minutes / unit.length)} ${unit.name}`
}
