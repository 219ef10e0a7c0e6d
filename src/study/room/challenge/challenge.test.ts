/*
 * Checks the rules and texts of the challenge on small raw states, without rendering. `read`
 * passes each state through the schema and the clock correction first, so the cases cover the
 * defaults for missing fields as well as the functions of challengeTexts. The device time is
 * fixed, so the results don't depend on when the tests run.
 */
import { expect, test } from 'vitest'
import { quizQuestionSchema } from '@/quiz/quizRecords'
import { challengeStateSchema, withClockSkew } from '../data/challenge'
import {
  challengePhase,
  challengePrize,
  challengeRulesText,
  challengeSubtitle,
  challengeTitle,
  challengeWhyDraft,
} from './challengeTexts'

/**
 * The second argument is the device's clock, held at 10:10 UTC.
 */
const read = (state: object) => withClockSkew(challengeStateSchema.parse(state), Date.parse('2026-12-27T10:10:00Z'))

test('a state without its lists, or of an unknown status, is a challenge that is still being written', () => {
  expect(read({ status: 'ready' })).toMatchObject({ questions: [], prizes: [0, 0, 0], skew_ms: 0 })
  // A list that is null is read like one that is missing.
  expect(read({ status: 'queued', questions: null, prizes: null })).toMatchObject({
    status: 'preparing',
    questions: [],
  })
})

test('a device that is ten minutes fast shows the time that the server counts', () => {
  // The skew is server time minus device time: 10:00 minus 10:10 is -600,000 ms.
  expect(read({ status: 'ready', server_time: '2026-12-27T10:00:00Z' }).skew_ms).toBe(-600_000)
})

// The last two rows differ only in `isHeld`, which alone keeps a finished challenge in `play`.
test.each([
  [{ status: 'no_grade' }, false, null],
  [{ status: 'preparing' }, false, 'preparing'],
  [{ status: 'ready' }, false, 'intro'],
  [{ status: 'ready', started: true }, false, 'play'],
  [{ status: 'ready', started: true, finished: true }, true, 'play'],
  [{ status: 'ready', started: true, finished: true }, false, 'done'],
])('%o is shown in its phase', (state, isHeld, phase) => {
  expect(challengePhase(read(state), isHeld)).toBe(phase)
})

test('the card says what the challenge is about and what came of it', () => {
  const result = { correct: 3, total: 5, seconds: 80, rank: 7, players: 9 }
  // With a count of 0 the title falls back to five questions.
  const played = read({ status: 'ready', count: 0, book_label: 'زیست', prizes: [50, 30, 20], result })
  expect(challengeTitle(played)).toBe('چالش امروز: ۵ سؤال زیست')
  expect(challengeSubtitle('done', played)).toBe('۳ از ۵ درست، نفر ۷ از ۹')
  expect(challengeSubtitle('intro', played)).toBe('یه بار، با زمان؛ جایزه تا ۵۰ آفرین')
  expect(challengeSubtitle('intro', { ...played, prizes: [0, 0, 0] })).toBe('یه بار، با زمان')
  // The minimum of 3 isn't mentioned, because without a prize there is nothing it would be needed
  // for.
  expect(challengeRulesText({ prizes: [0, 0, 0], min_correct: 3 }, true)).toBe(
    'بیشترین جواب درست، بعد کمترین زمان. تو جمع نیستی: فقط خودت جات رو می‌بینی و جایزه نمی‌گیری.',
  )
})

test('a place promises a prize only to those who will get it', () => {
  const prizeOf = (rank: number, correct: number, isHidden = false) =>
    challengePrize({ prizes: [50, 30, 20], min_correct: 3 }, { rank, correct, is_self: true }, isHidden)
  // In order: first place with just enough right answers, a fourth place that has no prize, 2
  // right where 3 are needed, and a hidden student's own row.
  expect([prizeOf(1, 3), prizeOf(4, 5), prizeOf(1, 2), prizeOf(1, 5, true)]).toEqual([50, 0, 0, 0])
})

test('the tutor is told what was asked, what is right and what the student chose', () => {
  const question = (answer: object | null) =>
    quizQuestionSchema.parse({ id: '1', type: 'mcq', prompt: 'کدام؟', payload: { options: ['الف', 'ب'] }, answer })
  const asked = 'تو چالش امروز اتاق این سؤال بود: «کدام؟»'
  const why = 'چرا؟ برام توضیح بده.'
  const correctAnswer = { index: 1 }
  expect(challengeWhyDraft(question({ correct: false, correctAnswer, response: { index: 0 } }))).toBe(
    `${asked}\nجواب درست «ب» بود ولی من «الف» رو زدم.\n${why}`,
  )
  // After a right answer the student's choice is left out, since it would repeat the correct one.
  expect(challengeWhyDraft(question({ correct: true, correctAnswer, response: { index: 1 } }))).toBe(
    `${asked}\nجواب درست «ب» بود.\n${why}`,
  )
  // Without an answer the middle line is empty and is filtered out, so no blank line remains.
  expect(challengeWhyDraft(question(null))).toBe(`${asked}\n${why}`)
})
