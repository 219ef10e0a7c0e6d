import { expect, test } from 'vitest'
import type { FocusSession } from '../../data/records/timer'
import { dailyFocusSeconds } from './dailyFocusSeconds'
import { parseDayKey, persianMonthOf } from './streakDays'
import { computeStreak } from './streakState'
import { daysAhead } from './useStreakStatus'
import { buildStreakWeek } from './useStreakWeek'

const dayNumber = (key: string) => parseDayKey(key)!
const thursday = dayNumber('2026-06-25')
/** 1 Tir 1405, the first of a month of 31 days; 1 Mehr, the first of one of 30. */
const tir = dayNumber('2026-06-22')
const mehr = dayNumber('2026-09-23')
const dayOf = (month: number, date: number) => month + date - 1

/** The flame on a date of the month, after studying on some before it. */
function flameOn(month: number, date: number, studied: number[]) {
  const lit = new Map(studied.filter(other => other <= date).map(other => [dayOf(month, other), 60]))
  const { days, status, left, leftAtLast, saveBy, lost, frozen, ...rest } = computeStreak(lit, dayOf(month, date))
  const first = month - 1
  return {
    status,
    days,
    left,
    leftAtLast,
    saveBy: saveBy && saveBy - first,
    lost,
    frozen: frozen.map(day => day - first),
    ahead: daysAhead({ last: rest.last, saveBy, leftAtLast }).map(({ away, left }) => [away, left]),
  }
}

test('the sample months are what they are taken for', () => {
  const months = [tir, dayOf(tir, 31), dayOf(tir, 32), mehr, dayOf(mehr, 30), dayOf(mehr, 31)]
  expect(months.map(persianMonthOf)).toEqual(['1405-4', '1405-4', '1405-5', '1405-7', '1405-7', '1405-8'])
})

const withGaps = [20, 21, 22, 25, 27, 28]
const threeAhead = [[2, 2], [3, 1], [4, 0]] // biome-ignore format: one line

test.each([
  [22, { status: 'done', days: 3, saveBy: 26, ahead: threeAhead }],
  [23, { status: 'at_risk', days: 3, left: 3, frozen: [] }],
  [24, { status: 'frozen', days: 3, left: 2, frozen: [23] }],
  [25, { status: 'saved', days: 4, left: 1, leftAtLast: 1, frozen: [23, 24], saveBy: 27 }],
  [26, { status: 'at_risk', days: 4 }],
  [27, { status: 'saved', days: 5, left: 0, ahead: [] }],
  [28, { status: 'done', days: 6, saveBy: 29 }],
  [29, { status: 'at_risk', days: 6 }],
  [30, { status: 'lost', days: 0, lost: 6, left: 0, saveBy: null }],
  [32, { status: 'lost', lost: 6, left: 3 }],
])('ice carries a run through a month with gaps: day %i', (date, flame) => {
  expect(flameOn(tir, date, withGaps)).toMatchObject(flame)
})

test('each month has its own ice, and a gap over its end takes from both', () => {
  const studied = [25, 27, 29]
  const afterNewMonth = [[2, 3], [3, 2], [4, 1], [5, 0]] // biome-ignore format: one line
  expect(flameOn(mehr, 29, studied)).toMatchObject({ left: 1, saveBy: 34, ahead: afterNewMonth })
  expect(flameOn(mehr, 31, studied)).toMatchObject({ status: 'frozen', left: 3 })
  expect(flameOn(mehr, 34, [...studied, 34])).toMatchObject({ status: 'saved', days: 4, left: 0 })
  expect(flameOn(mehr, 35, studied)).toMatchObject({ status: 'lost', lost: 3 })
})

test('ice that did not save a run is gone for the runs after it', () => {
  expect(flameOn(tir, 10, [1, 10])).toMatchObject({ status: 'back', days: 1, left: 0, saveBy: 11 })
  expect(flameOn(tir, 12, [1, 10])).toMatchObject({ status: 'lost', lost: 1 })
})

test('a run has no longest length', () => {
  const everyDay = new Set(Array.from({ length: 400 }, (_, index) => dayOf(tir, 1 - index)))
  expect(computeStreak(new Map(), tir, everyDay)).toMatchObject({ status: 'done', days: 400 })
})

const session = (completedAt: string, minutes: number, more: Partial<FocusSession> = {}) =>
  ({ id: completedAt, bookId: null, elapsedSeconds: 60 * minutes, completedAt, synced: true, ...more }) as FocusSession

test('a round counts once, whether the server has heard of it or not', () => {
  const known = session('2026-06-25T09:00:00+03:30', 25)
  const unsent = session('2026-06-25T17:00:00+03:30', 20, { synced: false })
  const overMidnight = session('2026-06-24T00:10:00+03:30', 30)
  const history = [
    { date: '2026-06-25', focus_seconds: 2400, lit: true },
    { date: 'sometime', focus_seconds: 99, lit: true },
  ]
  const minutes = (...[sessions, today, days]: [FocusSession[], number?, typeof history?]) =>
    ['2026-06-23', '2026-06-24', '2026-06-25'].map(
      day => (dailyFocusSeconds(sessions, thursday, today, days).get(dayNumber(day)) ?? 0) / 60,
    )
  expect(minutes([known, unsent, overMidnight], 0, history)).toEqual([20, 10, 60])
  expect(minutes([known, { ...unsent, synced: true }], 0, [{ ...history[0]!, focus_seconds: 3600 }])).toEqual([
    0, 0, 60,
  ])
  expect(minutes([known, unsent], 3000)).toEqual([0, 0, 50])
  expect(minutes([session('soon', 25)])).toEqual([0, 0, 0])
})

test('the strip begins where a young run began, and ends today for an old one', () => {
  const strip = (...dates: string[]) => {
    const week = buildStreakWeek(
      thursday,
      [],
      0,
      dates.map(date => ({ date, focus_seconds: 600, lit: true })),
    )
    return [week.run.map(day => (day.isToday ? `(${day.label})` : day.label)).join(''), week.streak, week.weekMinutes]
  }
  expect(strip()).toEqual(['(پ)جشیدسچ', 0, 0])
  expect(strip('2026-06-24', '2026-06-25')).toEqual(['چ(پ)جشیدس', 2, 20])
  const nineDays = Array.from({ length: 9 }, (_, index) => `2026-06-${17 + index}`)
  expect(strip(...nineDays)).toEqual(['جشیدسچ(پ)', 9, 60])
})
