import { createStore, useStore } from 'zustand'
import { collectionBookIds, useCollectionsVersion } from '@/books/store/collections'

/** Tells whether the marks of a book that were made on other devices have ever reached this one. */
type Arrival = 'coming' | 'failed' | 'here'

/** The arrival of each book's marks. A book that is not in it has not been looked up yet. */
export const marksArrival = createStore<Record<string, Arrival>>(() => ({}))

/**
 * For a collection, it is that of the member book whose marks are furthest from being here. Without a book, the marks are
 * on this device alone.
 */
export function useMarksArrival(bookRef: string | null): Arrival {
  useCollectionsVersion()
  return useStore(marksArrival, books => {
    if (bookRef === null) return 'here'
    const arrivals = collectionBookIds(bookRef).map(id => books[id] ?? 'coming')
    return (['failed', 'coming'] as const).find(arrival => arrivals.includes(arrival)) ?? 'here'
  })
}
