import { useEffect, useRef, useState } from 'react'
import { wait } from '@/core/time/wait'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { watchPull } from './pullGesture'
import styles from './pullToRefresh.module.css'

interface PullToRefreshProps {
  frame: HTMLElement
  onRefresh: () => Promise<unknown>
}

/** The pull-to-refresh indicator. The gesture writes its styles directly, so dragging causes no re-render. */
export function PullToRefresh({ frame, onRefresh }: PullToRefreshProps) {
  const disc = useRef<HTMLDivElement>(null)
  const [isRefreshing, setRefreshing] = useState(false)
  const refresh = useLatestCallback(async () => {
    setRefreshing(true)
    // The minimum wait keeps the spinner visible long enough to be noticed when the refresh is fast.
    await Promise.allSettled([onRefresh(), wait(600)])
    setRefreshing(false)
  })
  useEffect(() => watchPull(frame, disc.current!, refresh), [frame, refresh])

  return (
    <>
      <div ref={disc} className={styles.disc} data-pull="idle" aria-hidden>
        <svg viewBox="0 0 24 24" className={styles.ring} aria-hidden>
          <circle className={styles.arc} cx="12" cy="12" r="9" pathLength="100" />
        </svg>
      </div>
      <output className="sr-only">{isRefreshing && 'در حال به‌روزرسانی'}</output>
    </>
  )
}
