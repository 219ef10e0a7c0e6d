/*
 * Checks the rules and the texts behind the cards by calling plain functions, without drawing a
 * component. Many cases sit at the edges: a second past a limit, one unit too little, a list of
 * none, one or several. Expected sentences are mostly compared whole, so a change of wording has
 * to be made here too.
 */
import { expect, test } from 'vitest'
import { quizQuestionSchema } from '@/quiz/quizRecords'
import type { ChatMessage } from '../chat/messages'
import { explainQuizQuestion } from './explainQuizQuestion'
import { photoPickCost, photoPickReplyText } from './photoPick'
import { reviewRequestText, reviewScope } from './reviewRequest'
import { questionOrigin } from './useMistakesReview'
import { conversionBlock, fasterPrice, refillCountdown } from './velmorOut/velmorOutRules'

// 172,801 is one second over 48 hours and already reads as three days, so days are rounded up. 47
// hours is still shown as a clock, whose hours may pass 24.
test.each([
  [3 * 86_400, '۳ روز'],
  [172_801, '۳ روز'],
  [47 * 3600, '47:00:00'],
  [59, '0:00:59'],
])('%i seconds to the refill are shown as %s', (seconds, text) => {
  expect(refillCountdown(seconds)).toBe(text)
})

test('afarin is converted only if there is enough of it, and of the week’s share', () => {
  // At rate 12, ten units need 120 afarin, so 119 is one short. With 9 remaining of the week's
  // share even 500 afarin don't help.
  const conversion = { rate: 12, weekly_cap: 50, used_this_week: 0, remaining: 10, resets_at: '' }
  expect(conversionBlock({ conversion, afarin: 120 })).toBeNull()
  expect(conversionBlock({ conversion, afarin: 119 })).toBe('برای تبدیل ۱۲۰ آفرین لازمه؛ الان ۱۱۹ داری.')
  expect(conversionBlock({ conversion: { ...conversion, remaining: 9 }, afarin: 500 })).toContain('شنبه')
  expect(conversionBlock({ conversion: null, afarin: 0 })).toBeNull()
})

test('only a plain question that was refused for its depth can be asked for less', () => {
  const costs = { chat: 10, chat_deep: 15 }
  const ask = (metadata: ChatMessage['metadata']): ChatMessage => ({ id: 'q', role: 'user', parts: [], metadata })
  expect(fasterPrice(ask({ speed: 'deep' }), 15, costs)).toBe(10)
  // A photo, a fast question, a podcast, and a price that is the same for both speeds.
  expect(fasterPrice(ask({ speed: 'deep', droppedPhotos: 1 }), 15, costs)).toBeNull()
  expect(fasterPrice(ask({ speed: 'fast' }), 10, costs)).toBeNull()
  // 40 is neither of the two chat prices, so the refusal was for something else.
  expect(fasterPrice(ask({ speed: 'deep' }), 40, costs)).toBeNull()
  expect(fasterPrice(ask({ speed: 'deep' }), 15, { ...costs, chat: 15 })).toBeNull()
})

test('photo questions cost less after the first, and are asked for by name', () => {
  expect([0, 1, 3].map(count => photoPickCost({ base: 10, per: 4 }, count))).toEqual([0, 10, 18])
  // This id already brings the word for question; it is cut off first so that the reply doesn't
  // say it twice.
  expect(photoPickReplyText(['سؤال 7'])).toBe('سؤال ۷ رو جواب بده')
  expect(photoPickReplyText(['1', '2', '3'])).toBe('سؤال‌های ۱، ۲ و ۳ رو جواب بده')
})

test('a quiz question is explained with the student’s mistake', () => {
  const question = quizQuestionSchema.parse({
    id: 'q',
    type: 'mcq',
    prompt: 'کدام؟',
    payload: { options: ['هسته', 'ریبوزوم'] },
    citation: { page: 14 },
    answer: { correct: false, response: { index: 0 }, correctAnswer: { index: 1 } },
  })
  expect(explainQuizQuestion(question).split('\n')).toEqual([
    'این سؤال آزمونک رو بیشتر برام توضیح بده: «کدام؟»',
    'گزینه‌ها: ۱) هسته، ۲) ریبوزوم',
    'جواب درست «ریبوزوم» بود ولی من «هسته» رو زدم؛ چرا؟',
    '(از صفحهٔ ۱۴ کتاب)',
  ])
  // The given and the right answer are equal here, so the text doesn't ask why. The options left
  // in payload are ignored, as the type is no longer mcq.
  const right = { ...question.answer!, response: { value: true }, correctAnswer: { value: true } }
  expect(explainQuizQuestion({ ...question, type: 'true_false', citation: null, answer: right })).toBe(
    'این سؤال آزمونک رو بیشتر برام توضیح بده: «کدام؟»\nجواب درست «درست» بود.',
  )
})

test('a review names each mistake, and the place that all of them share', () => {
  const chapter = { id: 'c', label: 'فصل ۱' }
  const goftar = { id: 'g', label: 'گفتار ۲' }
  const mistake = { id: '', given: '', at: 0, chapter }
  const items = [
    { ...mistake, question: '۲+۲', goftar, why: 'علامت' },
    { ...mistake, question: '۳×۳' },
  ]
  expect(reviewRequestText(items).split('\n').slice(1, 3)).toEqual([
    '1) ۲+۲ [گفتار ۲] (اشتباهم: علامت)',
    '2) ۳×۳ [فصل ۱]',
  ])
  // Only the first mistake has a goftar, so the chapter is the narrowest place they share.
  expect(reviewScope(items)).toEqual({ chapter })
})

test('a mistake remembers where its question was asked', () => {
  const question = (id: string, metadata: ChatMessage['metadata']): ChatMessage => ({
    id,
    role: 'user',
    parts: [],
    metadata,
  })
  const answer: ChatMessage = { id: 'a', role: 'assistant', parts: [] }
  const messages = [
    question('1', { chapter: 'فصل ۱', chapterId: 'c' }),
    question('2', { goftar: 'گفتار ۲', goftarId: 'g', chapter: 'فصل ۲' }),
    answer,
    question('3', {}),
  ]
  // The answer stands after question 2, so that one counts and not question 3, which comes later.
  // Its goftar is taken over its chapter.
  expect(questionOrigin(messages, 'a', 4)).toEqual({ bookId: 4, goftar: { id: 'g', label: 'گفتار ۲' } })
  expect(questionOrigin(messages, 'gone', null)).toEqual({})
})
