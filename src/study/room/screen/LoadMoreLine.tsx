import { useEffect, useRef } from 'react'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { findScrollFrame } from '@/ui/surfaces/findScrollFrame'

interface LoadMoreLineProps {
  /** The paged query whose end is marked by this line. */
  list: { isFetchingNextPage: boolean; isError: boolean; fetchNextPage: () => unknown }
}

/** Loads the next page of a list when it comes near the screen. */
export function LoadMoreLine({ list }: LoadMoreLineProps) {
  const line = useRef<HTMLParagraphElement>(null)
  const loadMore = useLatestCallback(() => void list.fetchNextPage())
  // A page that failed would fail again at once, and so without end. It is due when a refetch of the list has succeeded.
  const isWaiting = list.isFetchingNextPage || list.isError

  useEffect(() => {
    if (isWaiting || !line.current || typeof IntersectionObserver === 'undefined') return
    const observer = new IntersectionObserver(entries => entries.some(entry => entry.isIntersecting) && loadMore(), {
      root: findScrollFrame(line.current),
      rootMargin: '600px 0px',
    })
    observer.observe(line.current)
    return () => observer.disconnect()
  }, [isWaiting, loadMore])

  return (
    <p ref={line} className="h-5 text-center text-[12px] text-faint">
      {list.isFetchingNextPage && 'در حال دریافت…'}
    </p>
  )
}
