/*
 * Pins the exact Persian wording and page ranges that follow from a position in a lesson, mostly
 * with one three-step fixture that goes through the real parser.
 */
import { expect, test } from 'vitest'
import {
  lessonReviewPages,
  lessonReviewRange,
  parseLessonWalk,
  reviewRequest,
  splitStepLabel,
  stepRequest,
} from './lessonWalk'

/**
 * The first step lists its pages backwards, so a range has to come from the smallest and largest
 * page. The last has none, which parses to an empty list.
 */
const lesson = (kind: string, current: number, more = {}) =>
  parseLessonWalk({
    ...{ kind, current, title: 'گفتار ۲', chapter: 5, ...more },
    steps: [
      { label: 'صفحهٔ ۱۲: فتوسنتز', pages: [13, 12], topicId: 'g2' },
      { label: 'سبزینه', pages: [15] },
      { label: 'کالوین' },
    ],
  })!

test('a review names the pieces read so far and their pages', () => {
  expect(reviewRequest(lesson('walk', 2), 'quiz')).toBe('آزمونک از تکهٔ ۱ تا ۲ شرح «گفتار ۲» (صفحهٔ ۱۲ تا ۱۵)')
  expect(reviewRequest(lesson('walk', 1), 'summary')).toBe('خلاصهٔ تکهٔ ۱ شرح «گفتار ۲» (صفحهٔ ۱۲ تا ۱۳)')
  // Position 9 is cut to the 3 steps, whose pages 13, 12 and 15 give 12 to 15.
  expect(lessonReviewRange(lesson('walk', 9))).toEqual({ last: 3, from: 12, to: 15 })
  expect(lessonReviewPages({ last: 1, from: 7, to: 7 })).toBe('۷')
  expect(lessonReviewPages({ last: 1 })).toBe(null)
})

test('a step is asked for with its place in the book, a piece of a walk without', () => {
  expect(stepRequest(lesson('walk', 1), 2)).toEqual({ text: 'ادامهٔ شرح خط به خط — تکهٔ ۲: «سبزینه»' })
  // With neither a chapterTopicId nor a topicId on step 2, the result has no scope.
  expect(stepRequest(lesson('lesson', 1), 2)).toEqual({ text: 'قدم ۲: «سبزینه» رو یادم بده' })
  expect(stepRequest(lesson('lesson', 2, { chapterTopicId: 'c5' }), 1).scope).toEqual({
    chapter: { id: 'c5', label: 'گفتار ۲', number: 5 },
    goftar: { id: 'g2', label: 'صفحهٔ ۱۲: فتوسنتز' },
  })
  expect(splitStepLabel('صفحهٔ ۱۲: فتوسنتز')).toEqual({ title: 'فتوسنتز', place: 'ص ۱۲' })
})
