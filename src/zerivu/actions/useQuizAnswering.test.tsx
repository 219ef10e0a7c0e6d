import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { setSectionChangeHandler } from '@/core/bus/invalidationBus'
import { postQuizAnswer } from '@/quiz/quizApi'
import { quizSchema } from '@/quiz/quizRecords'
import type { ChatMessage } from '../chat/messages'
import { useQuizAnswering } from './useQuizAnswering'

vi.mock('@/quiz/quizApi')

const question = { id: 'q', type: 'essay', prompt: 'چرا؟' }
const quiz = quizSchema.parse({ id: 'z', questions: [question] })
const graded = quizSchema.parse({
  id: 'z',
  status: 'finished',
  questions: [{ ...question, answer: { correct: true, afarin: 5 } }],
})

test('an answer whose reply is lost can be sent again, and its coin lands on the pill', async () => {
  let messages: ChatMessage[] = [{ id: 'm', role: 'assistant', parts: [{ type: 'data-quiz', data: quiz }] }]
  const pill = { afarinTarget: () => document.body, celebrate: vi.fn(), spend: vi.fn() }
  const client = new QueryClient()
  const { result } = renderHook(
    () =>
      useQuizAnswering({
        setMessages: next => {
          messages = typeof next === 'function' ? next(messages) : next
        },
        walletPills: { current: pill },
        onNotice: () => {},
      }),
    { wrapper: ({ children }) => <QueryClientProvider client={client}>{children}</QueryClientProvider> },
  )
  const post = vi.mocked(postQuizAnswer)
  const answer = (text: string) =>
    act(() => result.current.answer('m', quiz, quiz.questions[0]!, { text }, document.body))

  post.mockRejectedValue(new TypeError('Failed to fetch'))
  expect(await answer('چون آب هست')).toMatchObject({ ok: false })
  expect(messages[0]!.parts[0]).toMatchObject({ data: { status: '' } })
  post.mockResolvedValue({
    status: 'answered',
    quiz: graded,
    question: { answer: graded.questions[0]!.answer! },
    charged: 3,
    bonus: 2,
    afarinBalance: 40,
  })
  const changed = vi.fn()
  const stopHearing = setSectionChangeHandler(changed)
  expect(await answer('چون آب هست')).toEqual({ ok: true })

  expect(messages[0]!.parts[0]).toMatchObject({ data: { status: 'finished' } })
  expect(pill.spend).toHaveBeenCalledWith(3)
  expect(result.current.coin).toMatchObject({ amount: 7 })
  expect(pill.celebrate).not.toHaveBeenCalled()
  // Until then the balance isn't read anew, which would show what is still in the air.
  const isAfarinRead = () => changed.mock.calls.some(([sections]) => sections.has('afarin'))
  await act(async () => {})
  expect(isAfarinRead()).toBe(false)
  act(() => result.current.coinLanded())
  expect(pill.celebrate).toHaveBeenCalledWith(7)
  await vi.waitFor(() => expect(isAfarinRead()).toBe(true))
  stopHearing()
})
