import { useEffect, useRef, useState } from 'react'
import { wait } from '@/core/time/wait'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { watchPull } from './pullGesture'
import styles from './pullToRefresh.module.css'

interface PullToRefreshProps {
  frame: HTMLElement
  onRefresh: () => Promise<unknown>
}

/** A disc that the student draws down over the frame. The finger moves it without React. */
export function PullToRefresh({ frame, onRefresh }: PullToRefreshProps) {
  const disc = useRef<HTMLDivElement>(null)
  const [isRefreshing, setRefreshing] = useState(false)
  const refresh = useLatestCallback(async () => {
    setRefreshing(true)
    // Both, so that the student sees that something was done.
    await Promise.allSettled([onRefresh(), wait(600)])
    setRefreshing(false)
  })
  useEffect(() => watchPull(frame, disc.current!, refresh), [frame, refresh])

  return (
    <>
      <div ref={disc} className={styles.disc} data-pull="idle" aria-hidden>
        <svg viewBox="0 0 24 24" className={styles.ring} aria-hidden>
          <circle cx="12" cy="12" r="9" pathLength="100" />
        </svg>
      </div>
      <output className="sr-only">{isRefreshing && 'در حال به‌روزرسانی'}</output>
    </>
  )
}
