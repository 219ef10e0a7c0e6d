import type { CSSProperties } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import css from './race.module.css'

interface StudyTimeBarProps {
  /** From 0 to 1. */
  fill: number
  tone: 'green' | 'blue' | 'quiet'
  /** Lets a light run along the bar after this many seconds. Without it, the bar stands still. */
  sweepDelay?: number
  className?: string
}

/** How a person's time compares with that of the leader. */
export const StudyTimeBar = ({ fill, tone, sweepDelay, className }: StudyTimeBarProps) => (
  <span aria-hidden className={mergeClassNames('block overflow-hidden bg-ink/8', className)}>
    <span
      className={mergeClassNames('block h-full rounded-e-full', css.fill)}
      data-tone={tone}
      data-sweeps={sweepDelay === undefined ? undefined : ''}
      style={{ width: `${100 * fill}%`, '--sweep-delay': `${sweepDelay ?? 0}s` } as CSSProperties}
    />
  </span>
)

/** Spreads the lights of a board, so that they don't all run at once. */
export const sweepDelayOf = (rank: number) => (rank % 5) * 0.45
export const shineDelayOf = (rank: number) => (rank % 5) * 0.9

/** In whole percents, so that a leader's every second doesn't change the bars of all others. */
export const timeShare = (value: number, leader: number) =>
  leader > 0 ? Math.min(1, Math.round((100 * value) / leader) / 100) : 0
