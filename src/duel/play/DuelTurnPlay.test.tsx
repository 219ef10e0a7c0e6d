/*
 * Plays whole turns against a scripted server on faked clocks, and checks what the student sees
 * and what was sent. `play` renders the turn and returns probes for its calls; `pass` moves the
 * time on, and `tap` presses a button and lets the replies that are due arrive. Open questions are
 * kept in localStorage, so rendering twice within one test acts out a page that was killed.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { Activity } from 'react'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { wait } from '@/core/time/wait'
import { testAnswer, testQuestion } from '@/quiz/testQuiz'
import { testDuel } from '../data/testDuel'
import { DuelTurnPlay } from './DuelTurnPlay'

/**
 * `performance` and `Date` have to be faked together: a question's clock runs by the first and is
 * kept on the device by the second, so the two must advance in step.
 */
const fakedClocks = ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'performance', 'Date'] as const

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers({ toFake: [...fakedClocks] })
})
afterEach(() => vi.useRealTimers())

const question = testQuestion('q1')
const graded = { ...question, answer: testAnswer() }
const reply = { question: graded, points: 17, timedOut: false, opponent: null, duel: testDuel() }

interface Answers {
  next: (object | undefined)[]
  answer: (object | undefined)[]
  /** How long the server's first question is on its way. */
  delayMs?: number
}

/** Serves the given answers one after another, and the last one again and again. Undefined stands for a lost reply. */
async function play({ next, answer, delayMs = 0 }: Answers) {
  const { calls } = fakeServer(async ({ path }) => {
    if (path.endsWith('next')) await wait(delayMs)
    const replies = path.endsWith('next') ? next : path.endsWith('answer') ? answer : [{}]
    // The shift changes the caller's own array, so a test can swap the replies later by editing
    // the array that it passed. [a, b] gives a, b, b and so on.
    const body = replies.length > 1 ? replies.shift() : replies[0]
    return body && { body }
  })
  const onDone = vi.fn()
  const client = new QueryClient()
  const page = (mode: 'visible' | 'hidden') => (
    <QueryClientProvider client={client}>
      <Activity mode={mode}>
        <DuelTurnPlay duel={testDuel()} onDone={onDone} />
      </Activity>
    </QueryClientProvider>
  )
  const { rerender } = render(page('visible'))
  await pass(delayMs)
  const sent = () =>
    calls
      .filter(({ path }) => path.endsWith('answer'))
      .map(({ body }) => (body as typeof reply & { response: unknown }).response)
  const countDealt = () => calls.filter(({ path }) => path.endsWith('next')).length
  /** Covers the turn with other pages for a while. */
  async function cover(ms: number) {
    // A hidden Activity cleans up the effects but keeps the state, so the turn is left and entered
    // again without being built anew.
    rerender(page('hidden'))
    await pass(ms)
    rerender(page('visible'))
    await pass(1000)
  }
  return { sent, onDone, countDealt, cover }
}

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
const tap = async (name: string) => {
  fireEvent.click(screen.getByRole('button', { name: new RegExp(name) }))
  await pass(0)
}
const time = () => screen.getByRole('timer').textContent

test('the clock goes on from what is left, and at its end an empty answer is sent once', async () => {
  const { sent } = await play({
    next: [{ done: false, question, seconds: 25, remaining: 3 }],
    answer: [{ ...reply, points: 0, timedOut: true }],
  })
  expect(time()).toBe('۳ ثانیه')
  // With 3 s left, the empty answer goes out between 3.2 and 3.3 s after the question came, so
  // slightly after the shown time has ended.
  await pass(3200)
  expect(sent()).toEqual([])
  await pass(100)
  expect(sent()).toEqual([null])
  screen.getByText('وقت تموم شد')
  await pass(60_000)
  expect(sent()).toEqual([null])
})

test('a reply without the time that is left gives the whole time', async () => {
  const { sent } = await play({ next: [{ done: false, question }], answer: [reply] })
  // With neither `remaining` nor `seconds` in the reply, the `questionSeconds` of the duel count.
  expect(time()).toBe('۲۵ ثانیه')
  await pass(20_000)
  expect(sent()).toEqual([])
})

test('the time that the question was on its way is not shown as left', async () => {
  await play({ next: [{ done: false, question, remaining: 20 }], answer: [reply], delayMs: 4000 })
  // Asked at 0 s and answered at 4 s. The end is counted from the call, so 20 - 4 = 16 s are left.
  expect(time()).toBe('۱۶ ثانیه')
})

test('while other pages cover the turn its clock goes on, and no further question is dealt', async () => {
  const { countDealt, cover } = await play({ next: [{ done: false, question, remaining: 20 }], answer: [reply] })
  await cover(9000)
  // The cover takes 9 s and the wait after it 1 s, so 10 of the 20 s are left.
  expect(time()).toBe('۱۰ ثانیه')
  await tap('الف')
  await cover(9000)
  screen.getByText('سؤال بعدی')
  expect(countDealt()).toBe(1)
})

test('a tap whose reply is lost is sent again, and the end of the time adds no second answer', async () => {
  const { sent } = await play({ next: [{ done: false, question, remaining: 2 }], answer: [undefined, reply] })
  await pass(1900)
  await tap('الف')
  await pass(5000)
  // The first repeat goes out without a pause, so both calls belong to the tap at 1.9 s. When the
  // time ends at 2 s, the question already counts as answered and no null is sent.
  expect(sent()).toEqual([{ index: 0 }, { index: 0 }])
  screen.getByText('سؤال بعدی')
})

test('what was tapped on a dead line stays chosen and is sent until it arrives, also after the end of the time', async () => {
  const lost = Array.from({ length: 12 }, () => undefined)
  const { sent, cover } = await play({ next: [{ done: false, question, remaining: 4 }], answer: [...lost, reply] })
  await tap('ب')
  expect(screen.getByRole('button', { name: 'ب' }).dataset.state).toBe('wait')
  screen.getByText(/جوابت سر جاشه/)
  await pass(6000)
  // Behind other pages nothing more is sent once the time is over.
  await cover(60_000)
  expect(screen.queryByText('سؤال بعدی')).toBeNull()
  await pass(30_000)
  // The 12 lost calls and the one that arrives all carry the tap. The end of the time calls
  // `answer(null)`, but that falls back to what was tapped.
  expect(sent()).toEqual(Array(13).fill({ index: 1 }))
  screen.getByText('سؤال بعدی')
  expect(screen.queryByRole('alert')).toBeNull()
})

test('a time that ran out on a dead line leaves the question open', async () => {
  const { sent } = await play({
    next: [{ done: false, question, remaining: 1 }],
    answer: [undefined, undefined, reply],
  })
  await pass(2000)
  expect(screen.getByRole('alert').textContent).toContain('اینترنت')
  await tap('الف')
  // The empty answer is tried twice and then given up, which clears `sentId`. So the tap is
  // accepted although the time is over.
  expect(sent()).toEqual([null, null, { index: 0 }])
  expect(screen.queryByRole('alert')).toBeNull()
})

test('a question whose reply is lost is asked for again while its time can still run, and then by a tap', async () => {
  const second = { done: false, question: testQuestion('q2'), remaining: 20 }
  const lost = Array.from({ length: 40 }, () => undefined)
  const next = [undefined, { done: false, question }, undefined, undefined, second, ...lost]
  const { countDealt } = await play({ next, answer: [reply] })
  await pass(100)
  expect(countDealt()).toBe(2)
  await tap('الف')
  await tap('سؤال بعدی')
  await pass(100)
  expect(screen.getAllByRole('status').at(-1)?.textContent).toContain('خودش دوباره')
  await pass(1000)
  // Each try renews `askedAt`. The fifth call left 0.1 s ago, so 19.9 s are left and shown as 20.
  // Counted from the first try, 1.1 s ago, it would be 18.9, shown as 19.
  expect([countDealt(), time()]).toEqual([5, '۲۰ ثانیه'])

  await tap('الف')
  await tap('سؤال بعدی')
  // The repeats end once the question's 25 s are over, so 30 s reach past the last of them.
  await pass(30_000)
  expect(screen.getByRole('alert').textContent).toContain('اینترنت')
  const count = countDealt()
  await pass(30_000)
  expect(countDealt()).toBe(count)
  next.splice(0, next.length, { done: false, question })
  await tap('سؤال بعدی')
  expect(screen.queryByRole('alert')).toBeNull()
})

describe('a question that was open when the page was killed', () => {
  const dealt = { next: [{ done: false, question, remaining: 20 }] }
  /** The next page, whose own clock begins anew. */
  async function reopen(answer: Answers['answer'], afterMs = 0) {
    cleanup()
    await pass(afterMs)
    // Faking the clocks anew starts `performance` from its beginning, while `now` carries the date
    // on. Only a clock that was kept by the date survives this.
    vi.useFakeTimers({ toFake: [...fakedClocks], now: Date.now() })
    return play({ next: [{ done: false, question: testQuestion('q2') }], answer })
  }

  test('comes back with the time that is left', async () => {
    await play({ ...dealt, answer: [reply] })
    const { countDealt } = await reopen([reply], 8000)
    expect([time(), countDealt()]).toEqual(['۱۲ ثانیه', 0])
  })

  test('is shown as timed out if its time ran out meanwhile, and the next one waits', async () => {
    await play({ ...dealt, answer: [reply] })
    const { sent, countDealt } = await reopen([{ ...reply, points: 0, timedOut: true }], 3_600_000)
    await pass(300)
    screen.getByText('وقت تموم شد')
    expect([sent(), countDealt()]).toEqual([[null], 0])
  })

  test('is answered with what was tapped, and once only', async () => {
    await play({ ...dealt, answer: [undefined] })
    await tap('ب')
    expect((await reopen([reply])).sent()).toEqual([{ index: 1 }])
    screen.getByText('سؤال بعدی')
    // Once answered, the question is forgotten on the device. This page therefore asks for q2 and
    // has nothing to send.
    expect((await reopen([reply])).sent()).toEqual([])
  })
})

test('only the server ends a turn', async () => {
  const over = testDuel({ myTurn: false })
  const { onDone } = await play({
    next: [{ done: false, question }, { done: true }],
    answer: [reply, { ...reply, duel: over }],
  })
  await tap('الف')
  expect(onDone).not.toHaveBeenCalled()
  await tap('سؤال بعدی')
  // `{ done: true }` brings no duel along, so `onDone` gets the one that the turn was opened with.
  expect(onDone).toHaveBeenCalledExactlyOnceWith(testDuel())
})
