import { useLayoutEffect, useRef } from 'react'
import { useReducedMotion } from '@/ui/env/signals'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface TimeBarProps {
  /** The whole time for the question. */
  seconds: number
  /** When the bar is empty, in terms of `performance.now()`. */
  endsAt: number
  /** The seconds that are left, renewed each second. */
  left: number
  isLow: boolean
  isStopped: boolean
}

const fill = (left: number, seconds: number) => `scaleX(${seconds > 0 ? Math.min(1, Math.max(0, left / seconds)) : 0})`

export function TimeBar({ seconds, endsAt, left, isLow, isStopped }: TimeBarProps) {
  const bar = useRef<HTMLDivElement>(null)
  const stoppedAt = useRef<number | null>(null)
  // Students who prefer less movement see one step each second.
  const isStill = useReducedMotion()

  // An animation of the style sheet would begin anew when other pages have covered the bar. This effect runs again then.
  useLayoutEffect(() => {
    const now = performance.now()
    stoppedAt.current = isStopped ? (stoppedAt.current ?? now) : null
    const leftMs = Math.max(0, endsAt - (stoppedAt.current ?? now))
    if (isStill || !bar.current?.animate) return
    const keyframes = [{ transform: fill(leftMs / 1000, seconds) }, { transform: fill(0, seconds) }]
    const run = bar.current.animate(keyframes, { duration: leftMs, fill: 'both' })
    if (isStopped) run.pause()
    return () => run.cancel()
  }, [seconds, endsAt, isStill, isStopped])

  return (
    <div aria-hidden className="h-2 overflow-clip rounded-full bg-ink/8">
      <div
        ref={bar}
        data-low={isLow || undefined}
        data-stopped={isStopped || undefined}
        className={mergeClassNames(
          // The page reads from right to left, so the time runs out towards the right.
          'h-full origin-right rounded-full transition-colors duration-300',
          isLow ? 'bg-ember' : 'bg-brand-mark',
        )}
        style={{ transform: fill(left, seconds) }}
      />
    </div>
  )
}
