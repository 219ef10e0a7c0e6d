/*
 * Checks the plan builder and its page arithmetic with a fixed clock and sections made by
 * `testSection`. Some tests build whole plans and compare days, titles and rounds, while others
 * call the helpers for free ranges, rounds and minutes directly. The expected values follow from
 * the constants in the builder, such as 8 pages per round, so a change there shows up here.
 */
import { expect, test } from 'vitest'
import type { ExamSection } from '../data/examRecords'
import { testSection } from '../testExams'
import { buildExamPlan, type ExamPlannedTask, freeSectionRanges, minutesForPages, roundsForPages } from './examPlan'

// It is 1 January in Tehran already, but not yet in UTC.
const now = Date.parse('2027-01-01T00:30:00+03:30')
const ranges = (...pairs: [number, number][]) => pairs.map(([from, to]) => ({ from, to }))
/**
 * Only the pages matter to `freeSectionRanges`, so the other fields are fillers.
 */
const piece = (pageFrom: number | null, pageTo: number | null): ExamPlannedTask => ({
  ...{ id: 'task', date: null, rounds: 1, done: false },
  ...{ pageFrom, pageTo },
})
/**
 * The empty map means that nothing is planned yet, so every unread section is cut up in full.
 */
const planOf = (sections: ExamSection[], day: string | null) =>
  buildExamPlan(sections, new Map(), { day, title: 'دی' }, now)

test('the subjects take turns, the days are even, and the last one is for review', () => {
  const plan = planOf(
    [
      testSection('C', { pages: 30, covered: 10 }),
      testSection('B', { questions: 10, ranges: ranges([1, 12]) }),
      testSection('A', { questions: 20, ranges: ranges([10, 40]) }),
      testSection('read', { book_ref: 'bio-11', pages: 5, covered: 5, ranges: ranges([1, 5]) }),
    ],
    '2027-01-06',
  )
  // A has 31 pages, B 12 and C 30 - 10 = 20, which makes 63. The five days before the exam leave
  // four for study, and 63 / 4 rounds up to 16 a day. Half of that, 8, is the largest piece.
  expect(plan).toMatchObject({ tasks: 8, pages: 63, perDay: 16 })
  expect(
    plan.days.map(({ date, drafts }) => [date, ...drafts.map(({ title, rounds }) => `${title} ${rounds}`)]),
  ).toEqual([
    ['2027-01-01', 'A: ص ۱۰ تا ۱۷ (دی) 1', 'B: ص ۱ تا ۶ (دی) 1'],
    ['2027-01-02', 'C: همهٔ بودجه (دی) 3'],
    ['2027-01-03', 'A: ص ۱۸ تا ۲۵ (دی) 1', 'B: ص ۷ تا ۱۲ (دی) 1'],
    ['2027-01-04', 'A: ص ۲۶ تا ۳۳ (دی) 1', 'A: ص ۳۴ تا ۴۰ (دی) 1'],
    ['2027-01-05', 'مرور و تست کل بودجه (دی) 2'],
  ])
})

// A review day needs at least three days ahead. An exam on 4 January has three, so study ends on
// the 2nd and the 3rd is for review. Without a day the plan spans 30 days.
test.each([
  { day: '2026-12-20', lastDay: '2027-01-01', review: false },
  { day: '2027-01-02', lastDay: '2027-01-01', review: false },
  { day: '2027-01-03', lastDay: '2027-01-02', review: false },
  { day: '2027-01-04', lastDay: '2027-01-03', review: true },
  { day: null, lastDay: '2027-01-30', review: true },
])('for an exam on $day every page is planned once, by $lastDay', ({ day, lastDay, review }) => {
  // The first range is reversed and shares pages 30 to 40 with the second, so both the swap and
  // the removal of repeats are tested.
  const { days } = planOf([testSection('A', { ranges: ranges([40, 1], [30, 97]) })], day)
  // The review draft has no section and null pages, so it must be dropped before the pages are
  // listed.
  const pages = days
    .flatMap(({ drafts }) => drafts.filter(draft => draft.sectionId))
    .flatMap(({ pageFrom, pageTo }) => Array.from({ length: pageTo! - pageFrom! + 1 }, (_, index) => pageFrom! + index))
  expect(pages).toEqual(Array.from({ length: 97 }, (_, index) => index + 1))
  expect(days.at(-1)).toMatchObject({ date: lastDay, review })
})

test('with nothing left to read there is no review either', () => {
  expect(planOf([testSection('A')], '2027-01-20')).toEqual({ days: [], tasks: 0, pages: 0, perDay: 0 })
})

test.each([
  [[piece(5, 8)], ranges([1, 4], [9, 20])],
  [[piece(18, 30), piece(1, 2)], ranges([3, 17])],
  [[piece(25, 30)], ranges([1, 20])],
  [[piece(null, null)], []],
])('planned pieces are left out of the free pages (%#)', (planned, free) => {
  // `covered` has no influence here, because a section with ranges loses only the planned pieces.
  expect(freeSectionRanges(testSection('A', { ranges: ranges([1, 20]), covered: 15 }), planned)).toEqual(free)
})

test('the second volume of a book, whose numbers begin again, is planned too', () => {
  const section = testSection('A', { ranges: ranges([1, 12], [1, 10]), pages: 22 })
  expect(planOf([section], null).pages).toBe(22)
  // The ranges add up to 12 + 10 = 22, the section's page count, so they are kept apart. The piece
  // is used up by the first range and leaves the second whole.
  expect(freeSectionRanges(section, [piece(1, 8)])).toEqual(ranges([9, 12], [1, 10]))
  expect(freeSectionRanges(section, [piece(1, 8), piece(9, 12), piece(1, 10)])).toEqual([])
})

test('pages as rounds and minutes', () => {
  // 11 / 8 rounds to 1 and 12 / 8 to 2, while 90 pages would give 11 rounds but stop at the limit
  // of 6.
  expect([1, 11, 12, 43, 90].map(roundsForPages)).toEqual([1, 1, 2, 5, 6])
  expect([1, 10, 16].map(minutesForPages)).toEqual([15, 30, 50])
})
