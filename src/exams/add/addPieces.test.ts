/*
 * Checks which parts of a section are offered and how the chosen pages are spread over the days.
 */
import { expect, test } from 'vitest'
import type { PageRange } from '../data/examRecords'
import type { ExamPlannedTask } from '../plan/examPlan'
import { testSection } from '../testExams'
import { piecesToAdd, startAddForm } from './addPieces'
import { offeredRanges, splitPageRange } from './rangeChoices'

const ranges = (...pairs: [number, number][]): PageRange[] => pairs.map(([from, to]) => ({ from, to }))
const planned = (pageFrom: number, pageTo: number): ExamPlannedTask[] => [
  { id: 'task', date: null, rounds: 1, done: true, pageFrom, pageTo },
]
/**
 * Three days, fewer than the four that a plan may take, so that the days left become the limit.
 */
const days = ['a', 'b', 'c'].map(date => ({ date, label: date }))

// The halves of 10 to 40 meet at page 25, the middle. From 10 to 17 the ends differ by 7, below
// the limit of 8, so no halves are offered. Where the planned pages cover the section, it is
// offered whole again.
test.each([
  [ranges([10, 40]), [], ['همه‌ش (ص ۱۰ تا ۴۰)', 'نیمهٔ اول (ص ۱۰ تا ۲۵)', 'نیمهٔ دوم (ص ۲۶ تا ۴۰)']],
  [ranges([10, 17]), [], ['ص ۱۰ تا ۱۷']],
  [ranges([31, 31]), [], ['ص ۳۱']],
  [ranges([5, 9], [20, 30]), [], ['همه‌ش (ص ۵ تا ۳۰)', 'ص ۵ تا ۹', 'ص ۲۰ تا ۳۰']],
  [ranges([10, 40]), planned(10, 20), ['ص ۲۱ تا ۴۰']],
  [ranges([10, 17]), planned(10, 20), ['ص ۱۰ تا ۱۷']],
  [[], [], ['همهٔ بودجه']],
])('the parts of a section that are offered (%#)', (sectionRanges, pieces, labels) => {
  const offer = offeredRanges(testSection('A', { ranges: sectionRanges }), pieces)
  expect(offer.choices.map(({ label }) => label)).toEqual(labels)
})

test('pages are spread evenly over the chosen days, each for as long as its pages take', () => {
  // Eleven pages over three days make 3 each with 2 left over, so the days get 4, 4 and 3.
  expect(splitPageRange(10, 20, 3)).toEqual(ranges([10, 13], [14, 17], [18, 20]))
  expect(splitPageRange(1, 2, 4)).toHaveLength(2)

  const section = testSection('A', { ranges: ranges([1, 60]) })
  const { choices } = offeredRanges(section, [])
  const form = { ...startAddForm(section, []), days: 4 }
  const { pieces, most } = piecesToAdd(section, choices, days, form)
  expect(most).toBe(3)
  expect(pieces.map(({ day, text, rounds }) => [day.date, text, rounds])).toEqual([
    ['a', 'ص ۱ تا ۲۰', 3],
    ['b', 'ص ۲۱ تا ۴۰', 3],
    ['c', 'ص ۴۱ تا ۶۰', 3],
  ])
  // Starting on the last day leaves one day, so the form's own 8 rounds count.
  expect(piecesToAdd(section, choices, days, { ...form, start: 2, rounds: 8 }).pieces).toMatchObject([{ rounds: 8 }])
})
