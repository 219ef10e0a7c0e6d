import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import { createElement, type ReactNode } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { testDuel } from '../data/testDuel'
import { useCreateDuel } from './useCreateDuel'

beforeEach(() => vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] }))
afterEach(() => vi.useRealTimers())

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

/** Opens the sheet anew, and has a duel created against a random classmate. */
async function create(bookId = 1) {
  const client = new QueryClient({ defaultOptions: { queries: { retry: 1 } } })
  const wrapper = ({ children }: { children: ReactNode }) => createElement(QueryClientProvider, { client }, children)
  const onCreated = vi.fn()
  const { result, unmount } = renderHook(() => useCreateDuel(null, onCreated), { wrapper })
  await pass(0)
  act(() => result.current.mutate({ bookId, topicId: null }))
  await pass(3000)
  return { onCreated, result, unmount }
}

test('after a lost answer the student pays for no second duel, also when the sheet was closed since', async () => {
  const list = { yourTurn: [] as unknown[], waiting: [], finished: [], startedToday: 0, dailyMax: 5, enabled: true }
  let isCut = false
  let isDead = false
  const { sent } = fakeServer(({ method }) => {
    if (isDead) return method === 'POST' ? new Promise(() => {}) : undefined
    if (method === 'POST') isCut = true
    return isCut ? undefined : { body: list }
  })
  const countPosts = () => sent().filter(call => call.startsWith('POST')).length
  const first = await create()
  expect(first.result.current.isError).toBe(true)
  first.unmount()

  // The network is back, and the server is still writing the questions.
  isCut = false
  const second = await create()
  expect(second.result.current.isPending).toBe(true)
  list.yourTurn = [testDuel({ id: 'late' })]
  await pass(2000)
  expect(second.onCreated).toHaveBeenCalledExactlyOnceWith('late')
  expect(countPosts()).toBe(1)

  // On a dead line the student is told soon. The request may reach the server only when the line is back.
  list.yourTurn = []
  isDead = true
  const third = await create(2)
  await pass(12_000)
  expect(third.result.current.isError).toBe(true)
  third.unmount()
  isDead = false
  const fourth = await create(2)
  list.yourTurn = [testDuel({ id: 'delayed', bookId: 2, createdAt: new Date().toISOString() })]
  await pass(2000)
  expect(fourth.onCreated).toHaveBeenCalledExactlyOnceWith('delayed')
  expect(countPosts()).toBe(2)

  // That is settled now, so the next one is a new one.
  isCut = false
  await create()
  expect(countPosts()).toBe(3)
})
