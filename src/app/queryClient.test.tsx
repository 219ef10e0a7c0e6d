import { QueryClientProvider, useQuery } from '@tanstack/react-query'
import { renderHook, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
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
