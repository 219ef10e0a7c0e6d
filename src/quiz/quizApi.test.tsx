import { expect, test } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { postQuizAnswer } from './quizApi'
import { testAnswer, testQuestion, testQuiz } from './testQuiz'

const quiz = testQuiz([testQuestion('a', { answer: testAnswer() })])

test('an answer counts unless it could not be paid for, or came back without a grade', async () => {
  const graded = { quiz, question: { answer: testAnswer() } }
  const cases: [reply: object, expected: unknown][] = [
    [graded, { status: 'answered', charged: 0, bonus: 0 }],
    [
      { ...graded, status: 'finished', charged: 3, bonus: 2, afarinBalance: 9 },
      { status: 'answered', charged: 3 },
    ],
    [
      { status: 'velmor_out', needed: 3 },
      { status: 'velmor_out', needed: 3 },
    ],
    [{ quiz, question: { answer: null } }, 'failed'],
    [{ status: 'answered' }, 'failed'],
  ]
  for (const [body, expected] of cases) {
    fakeServer(() => ({ body }))
    const outcome = await postQuizAnswer('a/b', { questionId: 'a', response: { index: 0 } }).catch(() => 'failed')
    if (typeof expected === 'string') expect(outcome).toBe(expected)
    else expect(outcome).toMatchObject(expected as object)
  }
})
