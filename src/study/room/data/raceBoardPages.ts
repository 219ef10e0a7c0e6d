import { infiniteQueryOptions } from '@tanstack/react-query'
import { boardQueryKey, fetchStudyBoardPage, nextPageOffset } from './roomQueries'

/**
 * Today's race, page by page. Whoever reads or prefetches it has to use these options: a plain query would store a single
 * page under the same key, and break every screen that expects a list of them.
 */
export const raceBoardPages = infiniteQueryOptions({
  queryKey: [...boardQueryKey, 'top'],
  queryFn: ({ pageParam }) => fetchStudyBoardPage(pageParam),
  initialPageParam: 0,
  getNextPageParam: nextPageOffset,
})
