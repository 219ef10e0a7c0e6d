import { expect, test } from 'vitest'
import type { ChatMessage } from '../../chat/messages'
import { headerSubtitle } from './headerSubtitle'

const quiz = (data: object): ChatMessage => ({ id: 'a', role: 'assistant', parts: [{ type: 'data-quiz', data }] })
const plain = { counsel: false, needsBook: false, isBookLoading: false, lastAnswer: undefined }
const questions = [{}, {}, {}]

test.each([
  [{}, null],
  [{ isBookLoading: true }, 'یه لحظه…'],
  [{ needsBook: true, lastAnswer: quiz({ questions }) }, 'اول کتابت رو انتخاب کن'],
  [{ counsel: true, needsBook: true }, null],
  [{ lastAnswer: quiz({ questions }) }, 'آزمونک، ۳ سؤال'],
  [{ lastAnswer: quiz({ questions, scopeLabel: 'فصل ۲' }) }, 'آزمونک، فصل ۲، ۳ سؤال'],
  [{ lastAnswer: quiz({ questions, scopeLabel: 'فصل ۲', status: 'finished' }) }, 'کارنامهٔ آزمونک، فصل ۲'],
])('the line under the tutor’s name: %#', (state, line) => {
  expect(headerSubtitle({ ...plain, ...state })).toBe(line)
})
