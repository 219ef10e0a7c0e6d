import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { markResourceSeen } from '@/books/store/resourceMarks'
import { setSectionChangeHandler } from '@/core/bus/invalidationBus'
import { fakeServer } from '@/core/testPage'
import { fetchAndKeep, readCatalogCopy } from './catalogCopy'
import { markHandoutUnlocked, useHandouts, useRedeemHandoutCode } from './handoutQueries'
import { handoutsQuery, useLibraryBooks } from './libraryQueries'
import { wipeOfflineLibrary } from './offlineFiles'
import { makeBook, makeFile } from './testBooks'
import { useLibraryBook } from './useLibraryBook'

const cacheOf = () => new QueryClient({ defaultOptions: { queries: { retry: false } } })
const within = (client: QueryClient) => ({
  wrapper: ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  ),
})

afterEach(wipeOfflineLibrary)

test('the device shows its copy while the server is asked, and when it cannot be', async () => {
  const online = vi.spyOn(navigator, 'onLine', 'get')
  online.mockReturnValue(false)
  fakeServer(() => undefined)
  const empty = renderHook(() => useLibraryBooks(), within(cacheOf()))
  await waitFor(() => expect(empty.result.current.error).toBeTruthy())
  expect(empty.result.current).toMatchObject({ books: [], offline: false, isLoading: false })
  empty.unmount()

  await fetchAndKeep(async () => [makeBook({ id: 12, slug: 'bio' })])
  const { result } = renderHook(() => ({ list: useLibraryBooks(), book: useLibraryBook(12) }), within(cacheOf()))
  await waitFor(() => expect(result.current.list).toMatchObject({ offline: true, error: null, books: [{ id: 12 }] }))
  expect(result.current.list.syncedAt).toBeGreaterThan(0)
  await waitFor(() => expect(result.current.book).toMatchObject({ offline: true, error: null, book: { slug: 'bio' } }))
  online.mockRestore()
})

test('without the server, the device still lists the handouts, and knows which are the student’s', async () => {
  const handout = { handout: { price_velmor: 30 }, locked: true }
  const resources = [
    makeFile('paid', handout),
    makeFile('free', { handout: {} }),
    makeFile('other', handout),
    makeFile('book'),
  ]
  await fetchAndKeep(async () => [makeBook({ id: 12, slug: 'bio', resources })])
  fakeServer(() => undefined)
  const { result } = renderHook(() => useHandouts(), within(cacheOf()))
  const owned = () => result.current.data?.map(({ resource }) => [resource.id, resource.owned])
  await waitFor(() =>
    expect(owned()).toEqual([
      ['paid', false],
      ['free', false],
      ['other', false],
    ]),
  )
  act(() => markResourceSeen('bio', 'free'))
  expect(owned()).toContainEqual(['free', true])

  // The app is closed before the server's next list has come.
  markHandoutUnlocked(cacheOf(), 'paid')
  await waitFor(async () =>
    expect((await readCatalogCopy())?.books[0]?.resources[0]).toMatchObject({ owned: true, locked: false }),
  )
})

test('an answer that comes after the wipe leaves nothing on the device', async () => {
  let arrive!: () => void
  const books = fetchAndKeep(() => new Promise(resolve => (arrive = () => resolve([makeBook({ id: 1 })]))))
  await wipeOfflineLibrary()
  arrive()
  await books
  fakeServer(() => undefined)
  const { result } = renderHook(() => useLibraryBooks(), within(cacheOf()))
  await waitFor(() => expect(result.current.error).toBeTruthy())
  expect(result.current.books).toEqual([])
})

test('a redeemed handout is open at once, and all that shows it hears of it', async () => {
  const changed = vi.fn()
  const release = setSectionChangeHandler(sections => changed(...sections))
  const handout = { resource: makeFile('h', { locked: true }), book_id: 1, book_ref: 'bio', book_label: '' }
  const server = fakeServer(({ method }) => ({
    body: method === 'POST' ? { status: 'unlocked' } : { handouts: [handout] },
  }))
  const cache = cacheOf()
  const { result } = renderHook(() => ({ list: useHandouts(), redeem: useRedeemHandoutCode('h') }), within(cache))
  await waitFor(() => expect(result.current.list.data?.[0]?.resource.locked).toBe(true))
  await act(() => result.current.redeem.mutateAsync('  code '))
  expect(server.calls.at(-1)).toMatchObject({ path: '/api/v1/library/resources/h/redeem', body: { code: 'code' } })
  expect(cache.getQueryData(handoutsQuery.queryKey)?.[0]?.resource).toMatchObject({ locked: false, owned: true })
  expect(changed).toHaveBeenCalledWith('catalog', 'wallet')
  release()
})
