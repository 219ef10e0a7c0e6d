import { type QueryClient, queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { failsAtOnce } from '@/core/api/failsAtOnce'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { type CatalogCopy, catalogCopy, fetchAndKeep } from './catalogCopy'
import { fetchCatalogBook, fetchCatalogBooks, fetchHandouts, fetchLibraryQuota, redeemHandoutCode } from './libraryApi'
import type { CatalogBook } from './libraryRecords'

const fetchAndCacheCatalog = () => fetchAndKeep(fetchCatalogBooks)

export const catalogQuery = queryOptions({
  queryKey: ['library', 'books'],
  queryFn: fetchAndCacheCatalog,
  ...failsAtOnce,
})
export const bookQuery = (ref: string) =>
  queryOptions({ queryKey: ['library', 'book', ref], queryFn: () => fetchCatalogBook(ref), ...failsAtOnce })
export const handoutsQuery = queryOptions({
  queryKey: ['library', 'handouts'],
  queryFn: fetchHandouts,
  staleTime: 60_000,
  ...failsAtOnce,
})
export const quotaQuery = queryOptions({ queryKey: ['library', 'quota'], queryFn: fetchLibraryQuota, ...failsAtOnce })

const noBooks: CatalogBook[] = []

/** The catalogue: from the server, and until it answers, or when it doesn't, from the device. */
export function useLibraryBooks() {
  const [copy, setCopy] = useState<CatalogCopy | null>(null)
  const cache = useQueryClient()
  useEffect(() => {
    // The copy is only shown until the server has answered. After that, reading it would just cost another render.
    if (cache.getQueryData(catalogQuery.queryKey)) return
    let mounted = true
    catalogCopy().then(found => {
      if (mounted && found) setCopy(found)
    })
    return () => {
      mounted = false
    }
  }, [cache])

  const { data, isError, isPlaceholderData, isLoading, error, refetch } = useQuery({
    ...catalogQuery,
    placeholderData: copy?.books,
  })
  const offline = isError && !data && copy !== null
  return {
    books: (offline ? copy.books : data) ?? noBooks,
    /** The server could not be asked, and the list is the device's. */
    offline,
    /** The list is the device's while the server is asked. */
    refreshing: isPlaceholderData,
    /** When the device's list, if that is shown, was last confirmed. */
    syncedAt: offline || isPlaceholderData ? (copy?.syncedAt ?? null) : null,
    isLoading: isLoading && !offline,
    error: offline ? null : error,
    refetch,
  }
}

/** One book by its ref, from the device until the server answers, and when it doesn't. */
export function useLibraryBook(given: string | number | null) {
  const ref = String(given ?? '')
  const list = useQuery({ ...catalogQuery, enabled: false })
  const { data, isError, isLoading, error, refetch } = useQuery({ ...bookQuery(ref), enabled: ref !== '' })
  const [fallback, setFallback] = useState<{ ref: string; book: CatalogBook } | null>(null)
  const isAnswered = data !== undefined
  useEffect(() => {
    if (isAnswered) return
    let wanted = true
    catalogCopy().then(copy => {
      const book = copy?.books.find(book => book.slug === ref || String(book.id) === ref)
      if (wanted && book) setFallback({ ref, book })
    })
    return () => {
      wanted = false
    }
  }, [isAnswered, ref])

  const kept = fallback?.ref === ref ? fallback.book : undefined
  const offline = isError && kept !== undefined
  return {
    book: data ?? kept,
    offline,
    isLoading,
    error: offline ? null : error,
    refetch,
    /** The catalogue, when a screen has loaded it already. */
    prefetchedList: list.data ?? noBooks,
  }
}

export const useHandouts = (enabled = true) => useQuery({ ...handoutsQuery, enabled })

export const useLibraryQuota = () => useQuery(quotaQuery)

export function useRedeemHandoutCode(resourceId: string) {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: (code: string) => redeemHandoutCode(resourceId, code),
    onSuccess: ({ status }) => {
      if (status === 'unlocked') markHandoutUnlocked(cache, resourceId)
    },
    networkMode: 'always',
  })
}

/** Shows a handout as the student's own before the lists are fetched again. */
export function markHandoutUnlocked(cache: QueryClient, resourceId: string) {
  cache.setQueryData(handoutsQuery.queryKey, handouts =>
    handouts?.map(entry =>
      entry.resource.id === resourceId
        ? { ...entry, resource: { ...entry.resource, locked: false, owned: true } }
        : entry,
    ),
  )
  notifyLocalChange('catalog', 'wallet')
}

export function invalidateLibrary(cache: QueryClient) {
  return Promise.all(
    [catalogQuery.queryKey, ['library', 'book'], quotaQuery.queryKey, handoutsQuery.queryKey].map(queryKey =>
      cache.invalidateQueries({ queryKey }),
    ),
  )
}
