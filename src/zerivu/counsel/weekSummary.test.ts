/*
 * Checks the weekly average, the bar heights and the choice of nudge against a made-up week in
 * which the days after today are marked as future.
 */
import { expect, test } from 'vitest'
import { weekAverage, weekBars, weekNudge } from './weekSummary'

/**
 * `today` is a place in the list, so the default of 2 leaves three days that count.
 */
const week = (minutes: number[], today = 2) =>
  minutes.map((spent, index) => ({ label: '', minutes: spent, isToday: index === today, isFuture: index > today }))

test('on a Monday, the average counts the three days so far', () => {
  // 40 minutes over three days is 13.3, rounded to 13.
  expect(weekAverage({ days: week([40, 0, 0, 0, 0, 0, 0]), weekMinutes: 40 })).toEqual({
    studied: 1,
    past: 3,
    minutes: 13,
  })
})

test.each([
  [
    [3, 20, 0],
    [0.1, 20 / 30, 0],
  ],
  [
    [3, 60, 30],
    [0.1, 1, 0.5],
  ],
])('bars of a week: %o', (minutes, bars) => {
  // In the first row the scale stays at 30. In the second it is 60, so 3 minutes would fill 0.05
  // and are raised to 0.1.
  expect(weekBars(week(minutes))).toEqual(bars)
})

test.each([
  [0, 0, 'این هفته هنوز چیزی ثبت نشده؛ با یه برنامهٔ کوتاه شروع کنیم.'],
  [40, 0, 'امروز هنوز نخوندی؛ برنامه‌اش با من.'],
  [90, 65, 'امروز ۱ ساعت و ۵ دقیقه خوندی؛ بقیهٔ روز رو با هم بچینیم؟'],
])('the counsellor’s nudge: %i minutes this week, %i today', (weekMinutes, todayMinutes, text) => {
  // Zero-width non-joiners are removed from both sides, so they can't decide the result.
  expect(weekNudge({ weekMinutes, todayMinutes }).replaceAll('\u200c', '')).toBe(text.replaceAll('\u200c', ''))
})
