import type { CSSProperties } from 'react'
import { mergeClassNames } from '../mergeClassNames'

/** Marks one of a row's equal options and slides with the choice. */
export function SlidingIndicator({ index, count, className }: { index: number; count: number; className?: string }) {
  if (index < 0) return null
  return (
    <span
      aria-hidden
      className={mergeClassNames(
        'absolute inset-y-0 start-0 translate-x-(--way) transition-transform duration-300 ease-[cubic-bezier(0.22,1,0.36,1)] motion-reduce:transition-none rtl:-translate-x-(--way)',
        className,
      )}
      style={{ width: `${100 / count}%`, '--way': `${index * 100}%` } as CSSProperties}
    />
  )
}
