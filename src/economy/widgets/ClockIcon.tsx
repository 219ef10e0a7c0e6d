import type { CSSProperties } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import css from './clock.module.css'

/** A clock whose hands turn. */
export function ClockIcon({ size = 16, className }: { size?: number; className?: string }) {
  return (
    <span
      aria-hidden
      className={mergeClassNames(css.clock, className)}
      style={{ width: size, height: size, '--size': `${size}px` } as CSSProperties}
    >
      <i className={css.hour} />
      <i className={css.minute} />
    </span>
  )
}
