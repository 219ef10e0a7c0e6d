/*
 * Finds one book by slug or id. Data from the query wins; while there is none, an effect searches
 * the copy that catalogCopy gives. A failed query counts as offline only if that copy had the
 * book, and its error is then held back.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { catalogCopy } from './catalogCopy'
import { bookQuery, catalogQuery, noBooks } from './libraryQueries'
import type { CatalogBook } from './libraryRecords'

/** One book by its ref, from the device until the server answers, and when it doesn't. */
export function useLibraryBook(given: string | number | null) {
  const ref = String(given ?? '')
  // Being disabled, this query never fetches on its own here and only reads what the cache holds.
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

  // After the ref changes, the state still holds the earlier book for a while, so it counts only
  // under its own ref.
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
