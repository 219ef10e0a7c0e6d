/*
 * Checks the planner's arithmetic with minutes, clock texts and Persian dates, and then how rounds
 * on the device are joined with the server's figures without counting one twice. The later tests
 * build their rounds from one default session and change only the fields that matter.
 */
import { expect, test } from 'vitest'
import { formatMinutesLong } from '@/core/format/durations'
import { dayNumberKey } from '@/core/time/tehranDays'
import { bookTotals } from '../data/days/bookSummary'
import { todayFocus } from '../data/days/today'
import type { FocusSession } from '../data/records/timer'
import { parseDayKey, persianMonthEnds, weekdayFromSaturday } from '../room/streak/streakDays'
import { formatClockMinutes, parseClockMinutes, tehranMinutesNow, usualDailyCapacity } from './plannerTime'

test.each([
  [[30, 40, 90, 100], 115],
  [[5, 8, 50, 60], null],
  [[10, 12, 15], 60],
])('a usual day after %j minutes', (days, capacity) => {
  // The first case takes the upper of the two middle values, 90, and 90 * 1.25 = 112.5 becomes
  // 115. The second has just two days of 10 minutes or more. The third comes to 15, which is
  // raised to the minimum of 60.
  expect(usualDailyCapacity(days)).toBe(capacity)
})

test('clock texts and minutes of the day', () => {
  // 7:5 lacks the second digit of the minutes, and 24:00 is 1440, one past the last minute of a
  // day.
  expect(['07:05 and more', '7:5', '24:00', '9:30'].map(parseClockMinutes)).toEqual([425, null, null, 570])
  expect([-30, 1470, 425.4].map(formatClockMinutes)).toEqual(['23:30', '00:30', '07:05'])
  expect(tehranMinutesNow(Date.parse('2026-03-25T20:30:00Z'))).toBe(0)
  expect([0, 59.6, 135].map(formatMinutesLong)).toEqual(['۰ دقیقه', '۱ ساعت', '۲ ساعت و ۱۵ دقیقه'])
})

test('months of the Persian calendar end where the new year begins', () => {
  const lastOfYear = parseDayKey('2026-03-20')!
  expect(persianMonthEnds(lastOfYear, 2).map(dayNumberKey)).toEqual(['2026-03-20', '2026-04-20'])
  expect(parseDayKey('2026-3-20')).toBeNull()
  expect(['2026-03-20', '2026-03-21'].map(day => weekdayFromSaturday(parseDayKey(day)!))).toEqual([6, 0])
})

const session = (fields: Partial<FocusSession>): FocusSession => ({
  id: 'round',
  bookId: 4,
  bookRef: 'b4',
  elapsedSeconds: 300,
  isFullPomodoro: true,
  completedAt: '2026-03-25T10:00:00.000Z',
  syncEventId: 'event',
  synced: false,
  ...fields,
})

test('today’s figure counts a round once, before and after the server knows it', () => {
  const counted = { focus_seconds: 1500, completed_pomodoros: 1, completed_tasks: 0, task_count: 0 }
  const round = session({ elapsedSeconds: 70 })
  const figure = (sessions: FocusSession[], server: typeof counted | null) => todayFocus(sessions, server, '2026-03-25')
  // 1500 + 70 = 1570 seconds are cut to whole minutes, 1560. Once the round is synced, the
  // server's 1570 already holds it and nothing is added.
  expect(figure([round], counted)).toEqual({ focus_seconds: 1560, completed_pomodoros: 2 })
  const later = { ...counted, focus_seconds: 1570, completed_pomodoros: 2 }
  expect(figure([{ ...round, synced: true }], later)).toEqual({ focus_seconds: 1560, completed_pomodoros: 2 })
  expect(figure([{ ...round, synced: true }], null)).toEqual({ focus_seconds: 70, completed_pomodoros: 1 })
  // Another window sent the round after this window had received its figures from the server.
  const sent = [{ ...round, synced: true, syncedAt: 2000 }]
  // The round was sent at 2000, after the figures of 1000, so it is added to the server's 1. The
  // figures of 3000 include it already.
  expect(todayFocus(sent, counted, '2026-03-25', 1000).completed_pomodoros).toBe(2)
  expect(todayFocus(sent, later, '2026-03-25', 3000).completed_pomodoros).toBe(2)
  // Ten minutes past midnight, two thirds of the round belong to yesterday.
  const night = session({ elapsedSeconds: 1800, completedAt: '2026-03-24T20:40:00.000Z' })
  // Only the seconds are split at midnight. The round itself counts whole on the day it ends.
  expect(figure([night], null)).toEqual({ focus_seconds: 600, completed_pomodoros: 1 })
})

test('a book shows its unsent rounds on top of what the server has counted', () => {
  const sessions = [session({ rounds: 1 }), session({ elapsedSeconds: 900, completedAt: '2026-03-25T11:00:00.000Z' })]
  expect(bookTotals('b4', null, sessions)).toEqual({
    book_id: 4,
    book_ref: 'b4',
    focus_seconds: 1200,
    completed_pomodoros: 2,
    last_studied_at: '2026-03-25T11:00:00.000Z',
  })
  const summary = { ...bookTotals('b4', null, []), focus_seconds: 6000 }
  // The synced 300 seconds are taken to be part of the 6000, so only the unsent 900 are added.
  expect(bookTotals('b4', summary, [{ ...sessions[0]!, synced: true }, sessions[1]!]).focus_seconds).toBe(6900)
})
