/*
 * Runs the study context hooks against a fake server, to check the optimistic change and the
 * recovery from a failed one. Query and mutation are rendered together under one client, so the
 * effect of a mutation on the cache shows in the same result. Each test gets a new client, and
 * stubbed globals are restored afterwards.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { useStudyContext, useUpdateStudyContext } from './studyContext'

let client: QueryClient
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={client}>{children}</QueryClientProvider>
)
const openContext = () =>
  renderHook(() => ({ context: useStudyContext().data, update: useUpdateStudyContext() }), { wrapper }).result

beforeEach(() => {
  // By default the library repeats a failed query after a delay, which would slow a failing test
  // down.
  client = new QueryClient({ defaultOptions: { queries: { retry: false } } })
})
afterEach(() => {
  client.clear()
  vi.unstubAllGlobals()
})

test('a chosen book shows at once, and returns to the old one if the server refuses', async () => {
  // Holds the 500 reply back until `refuse` is called, so the optimistic book can be seen before
  // the rollback.
  let refuse = () => {}
  const refused = new Promise<void>(resolve => {
    refuse = resolve
  })
  const { calls } = fakeServer(async ({ method }) => {
    if (method === 'GET') return { body: { book_id: 1, teachers: [{ id: 'kid', label: 'هم‌بازی' }] } }
    await refused
    return { status: 500 }
  })
  const result = openContext()
  // The server sends no hint, sample or tone; the defaults of the schema fill them in.
  const teachers = [{ id: 'kid', label: 'هم‌بازی', hint: '', sample: '' }]
  await waitFor(() => expect(result.current.context).toEqual({ book_id: 1, tone: 'konkur_coach', teachers }))
  act(() => result.current.update.mutate({ book_id: 2 }))
  await waitFor(() => expect(result.current.context).toEqual({ book_id: 2, tone: 'konkur_coach', teachers }))
  refuse()
  await waitFor(() => expect(result.current.context?.book_id).toBe(1))
  // Only the changed field is sent, not the whole context.
  expect(calls.at(-1)!.body).toEqual({ book_id: 2 })
})

test('a change that fails before the first answer came has the context fetched again', async () => {
  // The first fetch never settles, so the context can only come from a second one. The failed
  // change has no earlier value to restore and triggers that fetch instead.
  let fetches = 0
  fakeServer(async ({ method }) => {
    if (method !== 'GET') return { status: 500 }
    fetches++
    return fetches === 1 ? new Promise(() => {}) : { body: { book_id: 1 } }
  })
  const result = openContext()
  await waitFor(() => expect(fetches).toBe(1))
  act(() => result.current.update.mutate({ tone: 'kid' }))
  await waitFor(() => expect(result.current.context?.book_id).toBe(1))
})
