/*
 * Checks the texts of the plan cards without rendering them. Tasks go through findNextTask and
 * whenText, single tasks through detailText, and exams through counselOffer. The expected values
 * are the Persian texts themselves, so digits and punctuation count too.
 */
import { expect, test } from 'vitest'
import type { StudyTask } from '@/study/data/records/tasks'
import { findNextTask } from '@/study/planner/nextTask'
import { counselOffer } from './counselOffer'
import { detailText, whenText } from './nextTaskTexts'

const today = '2027-02-05'
/**
 * Fills in only a few fields and casts the result to StudyTask. The id is built from the fields,
 * so different tasks get different ids.
 */
const task = (due_date: string | null, fields: Partial<StudyTask> = {}) =>
  ({ id: JSON.stringify([due_date, fields]), due_date, start_time: null, ...fields }) as StudyTask

// The task that should win stands last in its list, so simply taking the first would fail wherever
// there are several. A late task beats today's at 08:00, 9:30 beats both 10:00 and a task without
// a time on the same day, and completed or skipped tasks are passed over.
test.each([
  ['عقب‌افتاده', [task(today, { start_time: '08:00' }), task('2027-02-04')]],
  ['امروز، ساعت ۰۸:۰۰', [task('2027-02-06'), task(today, { start_time: '08:00:00' })]],
  ['هر وقت', [task(null)]],
  [
    'فردا، ساعت ۰۹:۳۰',
    [task('2027-02-06'), task('2027-02-06', { start_time: '10:00' }), task('2027-02-06', { start_time: '9:30' })],
  ],
  ['۲۰ بهمن', [task(today, { is_completed: true }), task('2027-02-06', { is_skipped: true }), task('2027-02-09')]],
])('the next task is due: %s', (when, tasks) => {
  expect(whenText(findNextTask(tasks, [], today)!, today)).toBe(when)
})

// The book wins over the topic, equal ends shrink to a single page, and a range without its end is
// dropped.
test.each([
  [{ book_label: 'زیست', topic_label: 'یاخته', page_from: 3, page_to: 9 }, 'زیست، ص ۳ تا ۹'],
  [{ topic_label: 'یاخته', page_from: 3, page_to: 3 }, 'یاخته، ص ۳'],
  [{ page_from: 3 }, ''],
])('a task names its book and pages: %#', (fields, detail) => {
  expect(detailText(task(today, fields))).toBe(detail)
})

const exam = { title: 'مرحلهٔ ۹', daysLeft: 12, isBehind: false, paceDelta: null }

// The two cases that are behind differ in paceDelta: -8 puts ۸٪ at the start of the line, while 0
// leaves the percentage out. A title that already begins with آزمون doesn't get the word twice,
// and 0 days left brings back the general line.
test.each([
  [null, 'با وقت آزادت', ''],
  [exam, '۱۲ روز تا مرحلهٔ ۹؛', 'برای آزمون مرحلهٔ ۹ یه'],
  [{ ...exam, title: 'آزمون جامع', daysLeft: 0 }, 'با وقت آزادت', 'برای آزمون جامع یه'],
  [{ ...exam, isBehind: true, paceDelta: -8 }, '۸٪ از برنامهٔ مرحلهٔ ۹ عقبی؛', 'از برنامهٔ آزمون مرحلهٔ ۹ عقبم؛'],
  [{ ...exam, isBehind: true, paceDelta: 0 }, 'از برنامهٔ مرحلهٔ ۹ عقبی؛', 'از برنامهٔ آزمون مرحلهٔ ۹ عقبم؛'],
])('the counsellor speaks of the exam: %#', (followed, lineStart, requestStart) => {
  const { line, request } = counselOffer(followed)
  // Only the starts are compared. A slice of length 0 would match any request, so || 1 takes one
  // character there, and the case passes only if the request is really empty.
  expect([line.slice(0, lineStart.length), request.slice(0, requestStart.length || 1)]).toEqual([
    lineStart,
    requestStart,
  ])
})
