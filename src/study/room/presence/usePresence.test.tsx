/*
 * Renders usePresence against a fake server that first answers 503 and then never answers, and
 * checks that load stays 'offline' during the second request.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import { fakeServer } from '@/core/testPage'
import { presenceQueryKey } from '../../data/sync/presenceQueryKey'
import { usePresence } from './usePresence'

const client = new QueryClient()
// The tests share one client, so its cache is emptied after each.
afterEach(() => {
  client.clear()
  vi.unstubAllGlobals()
})

it('stays out of reach while it asks again, so that the cards don’t flicker', async () => {
  let isStuck = false
  fakeServer(() => (isStuck ? new Promise(() => {}) : Promise.resolve({ status: 503 })))
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  )
  const { result } = renderHook(usePresence, { wrapper })
  await waitFor(() => expect(result.current.load).toBe('offline'))

  // From here on a request hangs, which holds the query in its fetching state.
  isStuck = true
  act(() => void client.refetchQueries({ queryKey: presenceQueryKey }))
  // Without this wait, the last check could pass before the refetch had begun.
  await waitFor(() => expect(client.isFetching()).toBe(1))
  expect(result.current.load).toBe('offline')
})
