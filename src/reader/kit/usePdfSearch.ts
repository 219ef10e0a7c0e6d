import type { SearchResult } from '@embedpdf/models'
import { useEffect, useSyncExternalStore } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import type { OpenPdf } from './openPdf'

export type SearchHit = SearchResult

const typingPauseMs = 320

/** Searches all pages once the student pauses in typing. An empty query clears the hits at once. */
export function usePdfSearch({ search }: OpenPdf, query: string) {
  const state = useSyncExternalStore(search.onStateChange, search.getState)
  useEffect(() => {
    if (!query) return void search.searchAllPages('')
    const timer = setTimeout(() => {
      trackEvent('reader_search')
      search.searchAllPages(query)
    }, typingPauseMs)
    return () => clearTimeout(timer)
  }, [search, query])

  return {
    hits: state.results,
    activeIndex: state.activeResultIndex,
    // During the pause, the query must not be reported as found nowhere.
    isSearching: state.loading || state.query !== query,
    /** Makes a hit the active one and returns it. */
    activate: (index: number): SearchHit | undefined => state.results[search.goToResult(index)],
  }
}
