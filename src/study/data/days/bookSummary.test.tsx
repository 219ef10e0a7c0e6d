import { onlineManager, QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { useBookStudySummary } from './bookSummary'

afterEach(() => onlineManager.setOnline(true))

test('without a network, a book with unknown totals is not taken for one that was never studied', () => {
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  onlineManager.setOnline(false)
  const { result } = renderHook(() => useBookStudySummary('bio-11'), {
    wrapper: ({ children }) => <QueryClientProvider client={new QueryClient()}>{children}</QueryClientProvider>,
  })
  expect(result.current.isLoading).toBe(true)
})
