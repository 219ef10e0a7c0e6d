import { type CSSProperties, useState } from 'react'
import { useReducedMotion } from '@/ui/env/signals'
import { mergeClassNames } from '@/ui/mergeClassNames'
import css from './play.module.css'

interface TimeBarProps {
  /** The whole time for the question. */
  seconds: number
  /** What is left of it. The bar runs by itself from its first value; give it a new key to set it anew. */
  left: number
  isLow: boolean
  isStopped: boolean
}

export function TimeBar({ seconds, left, isLow, isStopped }: TimeBarProps) {
  const [start] = useState(left)
  // Movements are cut to nothing for students who prefer less of them, so for them the bar takes a step each second.
  const isStill = useReducedMotion()
  const share = (value: number) => (seconds > 0 ? Math.min(1, Math.max(0, value / seconds)) : 0)
  const running = { '--share': share(start), animationDuration: `${start}s` } as CSSProperties
  return (
    <div aria-hidden className="h-2 overflow-clip rounded-full bg-ink/8">
      <div
        data-low={isLow || undefined}
        data-stopped={isStopped || undefined}
        className={mergeClassNames(
          css.time,
          !isStill && css.running,
          'h-full rounded-full transition-colors duration-300',
          isLow ? 'bg-ember' : 'bg-brand-mark',
        )}
        style={isStill ? { transform: `scaleX(${share(left)})` } : running}
      />
    </div>
  )
}
