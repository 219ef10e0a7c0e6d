/*
 * Tests how an exam's sittings and sections are picked, grouped and turned into plans, and when a
 * daily budget gets a warning. The sections and the exam at the top are shared, so a changed page
 * or question count there shifts the expected results below.
 */
import { expect, test } from 'vitest'
import type { ExamPlannedTask } from '../plan/examPlan'
import { criteriaItems } from '../plan/planCriteria'
import { testExam, testSection } from '../testExams'
import { groupSections, nextStep, planCriteria, shownSitting, sittingPlans, upcomingSittings } from './sittingView'

const ranges = [{ from: 1, to: 20 }]
/**
 * Covers each group: two sections with pages left, one read, one without a book, and one with a
 * book but no pages.
 */
const sections = [
  testSection('light', { questions: 12, book_ref: 'a', pages: 20, ranges }),
  testSection('heavy', { questions: 30, book_ref: 'b', pages: 20, ranges }),
  testSection('read', { questions: 40, book_ref: 'c', pages: 40, covered: 40 }),
  testSection('unknown', { pages: 10 }),
  testSection('undecided', { book_ref: 'd' }),
]
/**
 * The sitting ids count from 1: a-1 has passed, a-2 is today's and a-3 holds the sections.
 */
const exam = testExam('a', [{ days_left: -2 }, { days_left: 0 }, { sections }, { days_left: 5 }])
const piece = (done: boolean): ExamPlannedTask => ({ id: 'task', date: null, pageFrom: 1, pageTo: 20, rounds: 2, done })

test('the exam opens on the sitting after today’s, and a chosen one stays', () => {
  const today = { ...exam, next_id: 'a-2' }
  expect(upcomingSittings(exam).map(({ id }) => id)).toEqual(['a-2', 'a-3', 'a-4'])
  expect(shownSitting(today, null)?.id).toBe('a-4')
  expect(shownSitting(today, 'a-1')?.id).toBe('a-1')
  expect(shownSitting(testExam('b', [{ days_left: -1 }]), null)).toBeNull()
})

test('what is left stands apart from what is read, the weightiest first', () => {
  const idsOf = (list: typeof sections) => list.map(({ id }) => id)
  const groups = groupSections(sections)
  expect(Object.values(groups).map(idsOf)).toEqual([['heavy', 'light'], ['read'], ['undecided'], ['unknown']])
  expect(nextStep(sections, new Map())?.id).toBe('heavy')
  expect(nextStep(sections, new Map([['heavy', [piece(false)]]]))?.id).toBe('light')
})

test('an unread piece counts as planned, but comes back when the exam is planned anew', () => {
  const sitting = exam.sittings[2]!
  const open = sittingPlans(sitting, new Map([['heavy', [piece(false)]]]))
  // Light, heavy and unknown have 20 + 20 + 10 = 50 unread pages. The open piece covers the 20 of
  // heavy, which leaves 30. A new plan drops that piece and is back at 50.
  expect([open.plan.pages, open.replan.pages]).toEqual([30, 50])
  const done = sittingPlans(sitting, new Map([['heavy', [piece(true)]]]))
  // A done piece is kept in a new plan too, so both stay at 30.
  expect([done.plan.pages, done.replan.pages]).toEqual([30, 30])
  expect(planCriteria(exam, sitting, open, null, 1)).toMatchObject({ pages: 50, top: 'heavy' })
})

test.each([
  [95, true],
  [90, false],
])('a budget of %i minutes a day is called heavy for an hour’s studying: %s', (needed, isHeavy) => {
  // For 60 minutes a day, 90 is one and a half times as much and doesn't warn yet.
  const criteria = { pages: 9, daysLeft: 3, top: null, daily: 60, target: null, exams: 1 }
  expect(criteriaItems({ ...criteria, needed }).some(({ isWarning }) => isWarning)).toBe(isHeavy)
})
