import { type QueryClient, queryOptions, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { failsAtOnce } from '@/core/api/failsAtOnce'
import { type CatalogCopy, catalogCopy, fetchAndKeep } from './catalogCopy'
import { fetchCatalogBook, fetchCatalogBooks, fetchHandouts, fetchLibraryQuota } from './libraryApi'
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

export const noBooks: CatalogBook[] = []

/** The catalogue: from the server, and until it answers, or when it doesn't, from the device. */
export function useLibraryBooks() {
  // Undefined until the device has been read, so that no screen reports a loss that the copy will make up for.
  const [copy, setCopy] = useState<CatalogCopy | null>()
  const cache = useQueryClient()
  useEffect(() => {
    // The copy is only shown until the server has answered. After that, reading it would just cost another render.
    if (cache.getQueryData(catalogQuery.queryKey)) return
    let mounted = true
    catalogCopy().then(found => {
      if (mounted) setCopy(found)
    })
    return () => {
      mounted = false
    }
  }, [cache])

  const { data, isError, isPlaceholderData, isLoading, error, errorUpdateCount, refetch } = useQuery({
    ...catalogQuery,
    placeholderData: copy?.books,
  })
  const offline = isError && !data && Boolean(copy)
  return {
    books: (offline ? copy?.books : data) ?? noBooks,
    /** The server could not be asked, and the list is the device's. */
    offline,
    /** The list is the device's while the server is asked. */
    refreshing: isPlaceholderData,
    /** When the device's list, if that is shown, was last confirmed. */
    syncedAt: offline || isPlaceholderData ? (copy?.syncedAt ?? null) : null,
    isLoading: isLoading && !offline,
    error: offline ? null : error,
    /** The server could not be asked, and the device has no list. It stays true while the server is asked again. */
    isMissing: !data && copy === null && errorUpdateCount > 0,
    refetch,
  }
}

export const useLibraryQuota = () => useQuery(quotaQuery)

export function invalidateLibrary(cache: QueryClient) {
  return Promise.all(
    [catalogQuery.queryKey, ['library', 'book'], quotaQuery.queryKey, handoutsQuery.queryKey].map(queryKey =>
      cache.invalidateQueries({ queryKey }),
    ),
  )
}
