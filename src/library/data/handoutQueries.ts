import { type QueryClient, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { isResourceSeen, useMarksVersion } from '@/books/store/resourceMarks'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { catalogCopy, changeCatalogCopy } from './catalogCopy'
import { handoutsOf } from './handoutEntries'
import { redeemHandoutCode } from './libraryApi'
import { catalogQuery, handoutsQuery } from './libraryQueries'
import type { CatalogBook, CatalogResource, HandoutEntry } from './libraryRecords'

// The first screen needs the catalogue but no handouts, so these stand apart.

/** The handouts: from the server, and until it answers, or when it doesn't, out of the device's catalogue. */
export function useHandouts(enabled = true) {
  const { data, isError, isFetched, errorUpdateCount, refetch } = useQuery({ ...handoutsQuery, enabled })
  const [kept, setKept] = useState<HandoutEntry[]>()
  const isNeeded = enabled && data === undefined
  useEffect(() => {
    if (!isNeeded) return
    let wanted = true
    catalogCopy().then(copy => {
      if (wanted && copy) setKept(handoutsOf(copy.books))
    })
    return () => {
      wanted = false
    }
  }, [isNeeded])

  const marksVersion = useMarksVersion()
  const handouts = data ?? kept
  return { data: handouts && withTakenHandouts(handouts, marksVersion), isError, isFetched, errorUpdateCount, refetch }
}

/**
 * The server knows who has paid for a handout. A free one belongs to the student from the first reading on, which only
 * the device knows. The version of the marks is passed because the React Compiler caches a call by its arguments.
 */
const withTakenHandouts = (handouts: readonly HandoutEntry[], _marksVersion: number): HandoutEntry[] =>
  handouts.map(entry => {
    const { resource, book_ref } = entry
    const isTaken = !resource.owned && !resource.locked && isResourceSeen(book_ref, resource.id)
    return isTaken ? { ...entry, resource: { ...resource, owned: true } } : entry
  })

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
  const unlock = (resource: CatalogResource) =>
    resource.id === resourceId ? { ...resource, locked: false, owned: true } : resource
  cache.setQueryData(handoutsQuery.queryKey, handouts =>
    handouts?.map(entry => ({ ...entry, resource: unlock(entry.resource) })),
  )
  const unlockIn = (book: CatalogBook) => ({ ...book, resources: book.resources.map(unlock) })
  cache.setQueryData(catalogQuery.queryKey, books => books?.map(unlockIn))
  cache.setQueriesData<CatalogBook>({ queryKey: ['library', 'book'] }, book => book && unlockIn(book))
  // On a slow line the next list takes long, and the app may be closed before it has come.
  void changeCatalogCopy(unlockIn)
  notifyLocalChange('catalog', 'wallet')
}
