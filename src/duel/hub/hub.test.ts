/*
 * Pins down the short Persian texts of the duel list and the home card by calling the functions
 * directly, without rendering anything. The expected strings are written out in full, so a change
 * of wording, digits or rounding fails here.
 */
import { expect, test } from 'vitest'
import type { DuelSummary } from '../data/duelRecords'
import { duelPlaceLabel } from '../data/duelTexts'
import { duelHomeLine } from '../entry/duelHomeLine'
import { duelRowStatus } from './duelRowStatus'
import { startsLeftLine, startsLeftOf } from './duelsToday'

/**
 * The deadlines below are measured from this fixed moment: 10:30 gives 30 minutes, and 13:10 gives
 * 3 hours, with the odd ten minutes dropped.
 */
const now = Date.parse('2026-01-05T10:00:00Z')

test.each<[Partial<DuelSummary>, string]>([
  [{ myTurn: true, canDecline: true, turnDeadline: '2026-01-05T10:30:00Z' }, 'دعوتت کرده، ۳۰ دقیقه مونده'],
  [{ myTurn: true, turnDeadline: '2026-01-05T13:10:00Z' }, 'نوبت توئه، ۳ ساعت مونده'],
  [{ myTurn: true }, 'نوبت توئه'],
  [{ challenger: true }, 'منتظر جواب آرش'],
  [{ challenger: false }, 'نوبت آرش'],
  [{ status: 'finished', result: 'win' }, 'بردی!'],
  [{ status: 'declined', myTurn: true }, 'رد شد'],
])('a row of the list says how the duel stands: %o', (more, text) => {
  // `more` is spread last, so a row can replace any default. The cast covers the fields that a row
  // leaves out.
  const duel = { status: 'active', turnDeadline: null, opponent: { firstName: 'آرش', played: 0 }, ...more }
  expect(duelRowStatus(duel as DuelSummary, now)).toBe(text)
})

test('a missing chapter leaves no mark in the line', () => {
  expect(duelPlaceLabel({ bookLabel: 'زیست ۲', scopeLabel: 'فصل ۱' })).toBe('زیست ۲ › فصل ۱')
  expect(duelPlaceLabel({ bookLabel: 'زیست ۲', scopeLabel: '' })).toBe('زیست ۲')
})

test('the day says how many duels are left', () => {
  // With 3 duels a day, 1 started leaves 2. With 5 started the difference is -2, which is held at
  // 0 and so reads like 3 started.
  const line = (startedToday: number) => startsLeftLine(startsLeftOf({ dailyMax: 3, startedToday }))
  expect(startsLeftLine(startsLeftOf(undefined))).toBe('۹ سؤال از کتاب خودت، نوبتی')
  expect(line(1)).toBe('امروز ۲ دوئل دیگه می‌تونی شروع کنی')
  expect([line(3), line(5)]).toEqual(['دوئل‌های امروزت تموم شد', 'دوئل‌های امروزت تموم شد'])
})

test('the card of the duels names what waits, else what is free', () => {
  const line = (waiting: number, price: number, cost: number) =>
    duelHomeLine({ yourTurn: Array.from({ length: waiting }, () => ({}) as DuelSummary), price, cost })
  expect(line(2, 0, 15)).toBe('۲ دوئل منتظر نوبت توئه')
  expect(line(0, 0, 15)).toBe('دوئلِ امروزت رایگانه؛ ۹ سؤال از کتاب خودت')
  expect([line(0, 0, 0), line(0, 15, 15), duelHomeLine(undefined)]).toEqual(
    Array(3).fill('۹ سؤال از کتاب خودت، نوبتی با یه هم‌اتاقی'),
  )
})
