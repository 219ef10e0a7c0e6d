/*
 * Checks the pure helpers behind the plan's views: the order of rows, grouping by weeks, rounds,
 * and the texts for days, ranges and titles. Small builders supply just the fields that these
 * helpers read.
 */
import { expect, it } from 'vitest'
import type { CounselPlanItem } from '../counselPlan'
import { endOfRow, rowsOfDay, weeksOfPlan } from './planDays'
import { dropTrailingNote, minutesToRounds, phaseRange, planDayLabel } from './planTexts'

/**
 * The cast lets an item leave out fields that sorting doesn't touch.
 */
const newItem = (title: string, start: string | null = null) => ({ title, start, minutes: 25 }) as CounselPlanItem
const keptTask = (id: string, start: string | null) => ({ id, title: id, start, minutes: 25 })
const daysOn = (...dates: string[]) => dates.map(date => ({ date, items: [] }))

it('mixes the plan with the tasks that stay, by their times', () => {
  // The kept tasks are given out of order, so the sort has to act. The new item has no start and
  // comes last.
  const rows = rowsOfDay([newItem('new')], [keptTask('ten', '10:00'), keptTask('eight', '08:00')])
  expect(rows.map(({ item }) => item.title)).toEqual(['eight', 'ten', 'new'])
  // An hour from 23:30 would pass midnight, so the end stops at the day's last minute.
  expect(endOfRow('23:30', 60)).toBe('23:59')
})

it('counts weeks from the first day, and leaves out those without one', () => {
  // The third date is 19 days after the first, which falls in the third week. The second week is
  // empty and left out, so the label counts it as the second.
  const weeks = weeksOfPlan(daysOn('2026-01-01', '2026-01-02', '2026-01-20'))
  expect(weeks.map(({ label, days }) => [label, days.length])).toEqual([
    ['هفتهٔ اول', 2],
    ['هفتهٔ دوم', 1],
  ])
})

it.each([
  [10, 1],
  [37.5, 2],
  [480, 8],
])('makes %d minutes %d rounds', (minutes, rounds) => {
  // 10 minutes round to 0 and are raised to 1, while 480 make 19.2 rounds and are cut to 8.
  expect(minutesToRounds(minutes)).toBe(rounds)
})

it('names days and stretches as a student would', () => {
  // The last date is yesterday, which has no word of its own and falls back to its weekday.
  expect(['2026-01-10', '2026-01-11', '2026-01-09'].map(day => planDayLabel(day, '2026-01-10'))).toEqual([
    'امروز',
    'فردا',
    'جمعه',
  ])
  expect(phaseRange('2026-01-22', '2026-02-10')).toBe('۲ تا ۲۱ بهمن')
  expect(phaseRange('2026-01-10', '2026-01-25')).toBe('۲۰ دی تا ۵ بهمن')
  // A month 13 fits the pattern of a date but not the calendar.
  expect(phaseRange('2026-13-40', '2026-01-25')).toBe('')
  // A title that is nothing but a note would end up empty, so it is kept whole.
  expect([dropTrailingNote('مرور شیمی (فصل ۲)'), dropTrailingNote('(فصل ۲)')]).toEqual(['مرور شیمی', '(فصل ۲)'])
})
