import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import { createElement } from 'react'
import { expect, test } from 'vitest'
import { ApiError } from '@/core/api/apiError'
import { fakeServer } from '@/core/testPage'
import { useDuel, useStoreDuel } from './duelQueries'
import { duelListSchema } from './duelRecords'
import { duelErrorText, duelResultLabel, duelTimeLeftText } from './duelTexts'
import { testDuel } from './testDuel'

const list = { yourTurn: [], waiting: [], finished: [], startedToday: 0, dailyMax: 5, enabled: true }

test('a list of an older server still arrives, but not one with a duel in a state that nobody knows', () => {
  expect(duelListSchema.parse({ ...list, secondsMcq: 'many' })).toMatchObject({
    price: 0,
    secondsMcq: 25,
    secondsTrueFalse: 15,
    openLeft: 3,
    myAvatar: null,
  })
  const heart = testDuel({ opponent: { ...testDuel().opponent, reaction: 'heart' } })
  expect(duelListSchema.parse({ ...list, waiting: [heart] }).waiting[0]?.opponent.reaction).toBeNull()
  expect(duelListSchema.safeParse({ ...list, waiting: [{ ...heart, status: 'paused' }] }).success).toBe(false)
})

test('texts for time left, results and failures', () => {
  const now = Date.parse('2026-12-27T08:00:00Z')
  const timeLeft = (seconds: number) => duelTimeLeftText(new Date(now + 1000 * seconds).toISOString(), now)
  expect([-300, 60, 61, 3599, 3600, 90_000].map(timeLeft)).toEqual([
    'چند لحظه مونده',
    'چند لحظه مونده',
    '۱ دقیقه مونده',
    '۵۹ دقیقه مونده',
    '۱ ساعت مونده',
    '۲۵ ساعت مونده',
  ])
  expect([duelTimeLeftText(null, now), duelTimeLeftText('soon', now)]).toEqual([null, null])

  const result = (more: object) => duelResultLabel(testDuel({ status: 'finished', ...more }))
  expect(result({ result: 'win', forfeit: 'opponent' })).toBe('بردی (حریف نیومد)')
  expect(result({ result: 'lose', forfeit: 'me' })).toBe('وقت نوبتت تموم شد')
  expect(result({ status: 'expired', result: 'draw' })).toBe('منقضی شد')

  const failure = (status: number, message: string) =>
    duelErrorText(new ApiError(status, { error: { message } }, message)).slice(0, 12)
  expect(failure(0, 'کدت تمومه')).toBe('برای دوئل ای')
  expect(failure(503, 'busy')).toBe('dazo الان نم')
  expect(failure(409, 'کدت تمومه')).toBe('کدت تمومه')
  expect(duelErrorText(new Error('invalid')).slice(0, 12)).toBe('یه مشکلی پیش')
})

test('a duel that was asked for before a move does not undo the move', async () => {
  let answerOld = () => {}
  const old = new Promise<void>(resolve => {
    answerOld = resolve
  })
  fakeServer(async () => {
    await old
    return { body: testDuel() }
  })
  const client = new QueryClient()
  const wrapper = ({ children }: { children: React.ReactNode }) =>
    createElement(QueryClientProvider, { client }, children)
  const { result } = renderHook(() => ({ duel: useDuel('duel', false).data, store: useStoreDuel() }), { wrapper })
  await act(() => result.current.store(testDuel({ myTurn: false })))
  answerOld()
  await act(() => new Promise(resolve => setTimeout(resolve, 20)))
  await waitFor(() => expect(result.current.duel?.myTurn).toBe(false))
})
