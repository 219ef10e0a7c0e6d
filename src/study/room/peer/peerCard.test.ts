import { expect, it } from 'vitest'
import { minuteMs } from '@/core/time/durations'
import { peerWeek } from './peerWeek'
import { roundMinutesLeft } from './roundMinutesLeft'

it.each([
  ['a full week that began earlier', [60, 60, 60, 60, 60, 60, 60, 60], 12, { streak: 12, minutes: 7 }],
  ['a today that has only begun', [60, 60, 60, 60, 60, 60, 0], 0, { streak: 6, minutes: 6 }],
  ['a gap two days ago', [60, 60, 60, 60, 0, 60, 60], 0, { streak: 2, minutes: 6 }],
  ['a new student', [0, 59, 130], 0, { streak: 1, minutes: 2 }],
  ['nobody', [], 0, { streak: 0, minutes: 0 }],
])('sums up the week of %s', (_, seconds, streak_days, expected) => {
  const days = seconds.map((focus_seconds, index) => ({ date: `2026-01-0${index + 1}`, focus_seconds }))
  const week = peerWeek({ days, streak_days })
  expect(week).toMatchObject(expected)
  expect(week.run.map(day => day.isToday)).toEqual(seconds.slice(-7).map((_, index, all) => index === all.length - 1))
})

it('names the days of the week, and leaves out what it cannot read', () => {
  const days = ['2026-01-02', '2026-01-03', 'soon'].map(date => ({ date, focus_seconds: 0 }))
  expect(peerWeek({ days, streak_days: 0 }).run.map(day => day.label)).toEqual(['ج', 'ش', ''])
})

const loadedAt = 5_000_000
it.each([
  ['the time left by the clock of the server', 'focus', '2026-01-01T10:30:00Z', 0, 30],
  ['less as time passes', 'focus', '2026-01-01T10:30:00Z', 2, 28],
  ['no more than three hours', 'focus', '2026-01-01T15:00:00Z', 0, 180],
  ['nothing for a round that is nearly over', 'focus', '2026-01-01T10:03:00Z', 0, null],
  ['nothing in a break', 'break', '2026-01-01T10:30:00Z', 0, null],
  ['nothing for a round without an end', 'focus', null, 0, null],
  ['nothing for an unreadable end', 'focus', 'soon', 0, null],
] as const)('a round offers %s', (_, activity, ends_at, minutesLater, left) => {
  const card = { activity, ends_at, server_time: '2026-01-01T10:00:00Z' }
  expect(roundMinutesLeft(card, loadedAt, loadedAt + minuteMs * minutesLater)).toBe(left)
})
