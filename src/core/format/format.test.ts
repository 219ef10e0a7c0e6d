/*
 * Checks the Persian text made from numbers, durations and dates, mostly with several inputs in
 * one table. The instants name no time zone, so they are read as local time, and days are counted
 * against a fixed `now` instead of the real clock.
 */
import { afterEach, expect, test } from 'vitest'
import { durationFigure, formatMinutesLong, formatMinutesShort, minutesSecondsText, studyTimeValue } from './durations'
import { formatPersianNumber, toPersianDigits } from './persian'
import { formatPersianDayMonth, formatRelativeDay } from './times'

const zone = process.env.TZ
afterEach(() => {
  process.env.TZ = zone
})

test('a number has Persian digits, and a large one is rounded and grouped', () => {
  expect([-3.5, '2.0.5'].map(toPersianDigits)).toEqual(['-۳.۵', '۲.۰.۵'])
  // `Math.round` takes halves upward, so 2.5 becomes 3 but -1234.5 becomes -1234.
  expect([1234567.6, 999, 1000, 2.5, -1234.5].map(formatPersianNumber)).toEqual([
    '۱٬۲۳۴٬۵۶۸',
    '۹۹۹',
    '۱٬۰۰۰',
    '۳',
    '-۱٬۲۳۴',
  ])
})

test('a clock counts on in minutes, and a study time has hours', () => {
  expect([75.9, -5, 3725].map(minutesSecondsText)).toEqual(['۱:۱۵', '۰:۰۰', '۶۲:۰۵'])
  expect([3599, 11_100].map(studyTimeValue)).toEqual([
    { value: '۵۹', unit: 'دقیقه' },
    { value: '۳:۰۵', unit: 'ساعت' },
  ])
})

test('sixty minutes are an hour, and there are never fewer than none', () => {
  // 59.6 is rounded before it is split, so it gives one hour and not 60 minutes.
  expect([0, 59.6, 60, 135, -5].map(formatMinutesShort)).toEqual(['۰ د', '۱ س', '۱ س', '۲ س ۱۵ د', '۰ د'])
  expect([45, 90, 120].map(formatMinutesLong)).toEqual(['۴۵ دقیقه', '۱ ساعت و ۳۰ دقیقه', '۲ ساعت'])
})

test.each([
  [45, '۴۵ دقیقه'],
  [90, '۱:۳۰ ساعت'],
  [120, '۲ ساعت'],
  [125, '۲:۰۵ ساعت'],
])('%i minutes are shown as %s', (minutes, text) => {
  expect(Object.values(durationFigure(minutes)).join(' ')).toBe(text)
})

test.each([
  ['2026-12-25T23:59', 'دیروز'],
  ['2026-12-27T09:05', 'امروز ۹:۰۵'],
  ['2026-12-24T12:00', '۲ روز پیش'],
  ['2026-12-19T12:00', 'هفتهٔ پیش'],
  ['2026-12-13T00:00', 'هفتهٔ پیش'],
  ['2026-12-12T23:00', '۲ هفته پیش'],
])('%s is %s', (instant, text) => {
  // Calendar days count, not hours: 23:59 is two minutes before `now` and yet yesterday. 13 days
  // are still last week, and 14 make two weeks.
  expect(formatRelativeDay(instant, Date.parse('2026-12-26T00:01'))).toBe(text)
})

test('the day before is yesterday although the clocks went forward', () => {
  // This day has only 23 hours in Berlin, so full 24-hour spans between the midnights would come
  // to 0, which reads as today.
  process.env.TZ = 'Europe/Berlin'
  expect(formatRelativeDay('2026-03-29T01:00', Date.parse('2026-03-30T12:00'))).toBe('دیروز')
})

test('a date is told by its Persian day and month, and an invalid one not at all', () => {
  expect(formatPersianDayMonth('2026-12-19T12:00')).toBe('۲۸ آذر')
  expect(formatPersianDayMonth('nonsense')).toBe('')
})
