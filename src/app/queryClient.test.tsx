import { QueryClientProvider, useQuery } from '@tanstack/react-query'
import { renderHook, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ApiError } from '@/core/api/apiError'
import { createQueryClient } from './queryClient'

test('what could not be fetched at an offline start is fetched when the network comes', async () => {
  const isOnline = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  const client = createQueryClient()
  const queryFn = async () => {
    if (!navigator.onLine) throw new TypeError('Failed to fetch')
    return 'the books'
  }
  const { result } = renderHook(() => useQuery({ queryKey: ['books'], queryFn, retry: false }), {
    wrapper: ({ children }) => <QueryClientProvider client={client}>{children}</QueryClientProvider>,
  })
  await waitFor(() => expect(result.current.isError).toBe(true))
  isOnline.mockReturnValue(true)
  window.dispatchEvent(new Event('online'))
  await waitFor(() => expect(result.current.data).toBe('the books'))
})

test('a call that was lost after a long wait is not repeated at once, but when the line works again', async () => {
  const client = createQueryClient()
  const queryFn = vi.fn(async () => 'the books')
  queryFn.mockRejectedValueOnce(Object.assign(new ApiError(0, null, ''), { waitedMs: 45_000 }))
  const { result } = renderHook(() => useQuery({ queryKey: ['books'], queryFn }), {
    wrapper: ({ children }) => <QueryClientProvider client={client}>{children}</QueryClientProvider>,
  })
  await waitFor(() => expect(result.current.isError).toBe(true))
  expect(queryFn).toHaveBeenCalledOnce()
  // The browser was online all the time.
  window.dispatchEvent(new Event('online'))
  await waitFor(() => expect(result.current.data).toBe('the books'))
})
