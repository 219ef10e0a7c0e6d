import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, render, renderHook, screen, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, test, vi } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { useRewardQueue } from '@/economy/rewards'
import { testAnswer, testQuestion, testQuiz } from '@/quiz/testQuiz'
import { tap } from '@/ui/activity/testTap'
import type { FocusQuizOffer } from '../../data/afterRound/focusQuizOffer'
import { type FreeFocusQuiz, freeQuizKey } from '../../data/afterRound/freeFocusQuiz'
import { AfterRoundCard } from './cards/AfterRoundCard'
import { freeQuizDecision, freeQuizPhase } from './freeQuizRules'
import { flameDaysTitle, quizScoreLine, tomorrowTexts } from './freeQuizTexts'
import { useBreakQuestion } from './useBreakQuestion'
import { useFreeFocusQuiz } from './useFreeFocusQuiz'

const offer: FocusQuizOffer = {
  sessionId: 'round',
  bookId: 1,
  bookRef: 'bio-11',
  bookLabel: null,
  topicId: null,
  topicLabel: null,
  day: '2027-02-06',
}
const question = testQuestion('a')
const quiz = testQuiz([question, testQuestion('b')])
const answered = { ...quiz, questions: [{ ...question, answer: testAnswer() }, quiz.questions[1]!] }

const within = (client: QueryClient) => ({
  wrapper: ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  ),
})

test('a free quiz holds its place only while one may still come', () => {
  const asked = {
    on: true,
    offerShown: true,
    hasBook: true,
    online: true,
    load: 'loading' as const,
    data: null,
    freeLeftHint: null,
  }
  const cases: [Partial<Parameters<typeof freeQuizDecision>[0]>, string][] = [
    [{}, 'hold'],
    [{ freeLeftHint: 0 }, 'none'],
    [{ freeLeftHint: 0, data: { status: 'ready' } }, 'free'],
    [{ online: false }, 'none'],
    [{ online: false, data: { quiz } }, 'free'],
    [{ load: 'failed' }, 'none'],
    [{ data: { status: 'preparing' } }, 'free'],
    [{ data: { status: 'none' } }, 'none'],
    [{ on: false, data: { quiz } }, 'none'],
  ]
  expect(cases.map(([change]) => freeQuizDecision({ ...asked, ...change }))).toEqual(
    cases.map(([, decision]) => decision),
  )
  const phases = [
    null,
    { status: 'ready' },
    { status: 'preparing' },
    { quiz },
    { quiz: testQuiz([answered.questions[0]!]) },
  ]
  expect(phases.map(freeQuizPhase)).toEqual(['hold', 'intro', 'preparing', 'play', 'done'])
})

test('an answered question stays answered when an older offer arrives late, and a full day is told', async () => {
  let sendOldOffer!: () => void
  const oldOffer = new Promise<void>(resolve => (sendOldOffer = resolve))
  const answer = testAnswer({ afarin: 0, capped: true })
  let offers = 0
  fakeServer(async ({ path }) => {
    if (path.endsWith('/answers')) return { body: { quiz: answered, question: { answer }, rewards: [] } }
    if (offers++) await oldOffer
    return { body: { status: 'started', quiz } satisfies FreeFocusQuiz }
  })
  const client = new QueryClient()
  const { result } = renderHook(() => useFreeFocusQuiz(offer, true), within(client))
  await waitFor(() => expect(result.current.data?.quiz).toBeTruthy())

  void client.refetchQueries({ queryKey: freeQuizKey('round') })
  act(() => result.current.answer(question, { index: 0 }))
  await waitFor(() => expect(result.current.data?.quiz?.questions[0]?.answer?.correct).toBe(true))
  await act(async () => sendOldOffer())
  await act(async () => {})
  expect(result.current.data?.quiz?.questions[0]?.answer?.correct).toBe(true)
  expect(useRewardQueue.getState().queue).toMatchObject([{ rule: 'quiz_correct', amount: 0, capped: true }])
})

test('a quiz that has started without an answer is played, and no failure is shown', async () => {
  let isStarted = false
  fakeServer(({ path }) => {
    if (path.endsWith('/offer')) return { body: isStarted ? { status: 'started', quiz } : { status: 'ready' } }
    isStarted = true
  })
  const { result, rerender } = renderHook(shown => useFreeFocusQuiz(shown, true), {
    ...within(new QueryClient()),
    initialProps: offer,
  })
  await waitFor(() => expect(result.current.data?.status).toBe('ready'))
  act(() => result.current.start())
  await waitFor(() => expect(result.current.data?.quiz).toBeTruthy())
  await waitFor(() => expect(result.current).toMatchObject({ busy: false, error: null }))
  rerender({ ...offer, sessionId: 'next round' })
  expect(result.current).toMatchObject({ data: null, busy: false, error: null })
})

test('a break question without a question is unavailable, not on its way for ever', async () => {
  fakeServer(() => ({ body: {} }))
  const client = new QueryClient({ defaultOptions: { queries: { retryDelay: 0 } } })
  const { result } = renderHook(() => useBreakQuestion({ offer, inBreak: true, on: true }), within(client))
  expect(result.current.state).toBe('loading')
  await waitFor(() => expect(result.current.state).toBe('unavailable'))
})

test('what moves up below the card when that shows something else takes no second tap until it can have been read', () => {
  vi.useFakeTimers()
  const open = vi.fn()
  const cardAt = (step: string) => (
    <>
      <AfterRoundCard step={step} label="quiz" tint="brand" enter={false} closeLabel="close" onClose={() => {}}>
        {step}
      </AfterRoundCard>
      <button type="button" onClick={open}>
        below
      </button>
    </>
  )
  const { rerender } = render(cardAt('question'))
  const opensAfter = (ms: number, name: string) => {
    vi.advanceTimersByTime(ms)
    tap(screen.getByText(name))
    return open.mock.calls.length
  }
  opensAfter(1000, 'question')
  rerender(cardAt('result'))
  expect([opensAfter(600, 'below'), opensAfter(600, 'below')]).toEqual([0, 1])
  vi.useRealTimers()
})

test('the result speaks of the score, the flame and tomorrow', () => {
  const scores = [3, 2, 0].map(correct => quizScoreLine({ correct, total: 3 }))
  expect(scores).toEqual(['همه رو درست زدی!', '۲ از ۳ درست', 'این بار نشد، ولی مرورش کردی'])
  expect([flameDaysTitle(1), flameDaysTitle(5)]).toEqual(['اولین روز شعله‌ت!', 'شعله‌ت ۵ روزه شد'])
  expect(tomorrowTexts(5, 0)).toEqual({ streak: 'فردا بیای می‌شه ۶ روز پشت‌سرهم', quiz: null })
})
