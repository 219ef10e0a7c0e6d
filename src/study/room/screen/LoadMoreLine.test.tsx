/*
 * Checks that LoadMoreLine neither repeats a failed page without end nor stays stuck after it. A
 * fake server logs the pages asked for and fails those after the first while it is down, and a
 * fake observer reports the line as near whenever it is observed.
 */
import { QueryClient, QueryClientProvider, useInfiniteQuery } from '@tanstack/react-query'
import { act, render, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { wait } from '@/core/time/wait'
import { LoadMoreLine } from './LoadMoreLine'

afterEach(() => vi.unstubAllGlobals())

const server = { asked: [] as number[], isDown: true }

async function fetchPage({ pageParam }: { pageParam: number }) {
  server.asked.push(pageParam)
  await wait(5)
  if (server.isDown && pageParam > 0) throw new Error('down')
  return pageParam
}

function List() {
  const list = useInfiniteQuery({
    queryKey: ['list'],
    queryFn: fetchPage,
    initialPageParam: 0,
    getNextPageParam: page => (page < 2 ? page + 1 : undefined),
    retry: false,
  })
  return list.hasNextPage && <LoadMoreLine list={list} />
}

/** Reports whatever it observes as being on the screen. */
class AlwaysNear {
  constructor(private readonly report: (entries: { isIntersecting: boolean }[]) => void) {}
  observe = () => queueMicrotask(() => this.report([{ isIntersecting: true }]))
  disconnect() {}
}

it('asks once for a page that fails, and again when the list could be refetched', async () => {
  vi.stubGlobal('IntersectionObserver', AlwaysNear)
  const client = new QueryClient()
  render(
    <QueryClientProvider client={client}>
      <List />
    </QueryClientProvider>,
  )
  await waitFor(() => expect(server.asked).toEqual([0, 1]))
  await act(() => wait(100))
  // A page takes 5 ms, so a line that kept asking after the failure would have logged more
  // requests within these 100 ms.
  expect(server.asked).toEqual([0, 1])

  server.isDown = false
  await act(() => client.refetchQueries())
  // The refetch repeats page 0, the one page that was loaded, and its success clears the error.
  // The line then asks for 1 and 2, where the list ends.
  await waitFor(() => expect(server.asked).toEqual([0, 1, 0, 1, 2]))
})
