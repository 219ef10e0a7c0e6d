import { clamp } from '@/core/clamp'
import { mergeClassNames } from '../mergeClassNames'

const move = 'block size-full transition-transform duration-600 ease-out motion-reduce:transition-none'

interface ProgressBarProps {
  /** From 0 to 1. */
  value: number
  height?: number
  color?: string
  track?: string
  className?: string
  /**
   * The accessible name. A bar without one is hidden from screen readers, because a text beside it says the same.
   */
  label?: string
}

export function ProgressBar({
  value,
  height = 6,
  color = 'var(--vm-grad-brand)',
  track = 'var(--vm-hover)',
  className,
  label,
}: ProgressBarProps) {
  const done = clamp(value)
  const percent = { 'aria-valuemin': 0, 'aria-valuemax': 100, 'aria-valuenow': Math.round(done * 100) }
  return (
    <div
      {...(label ? { role: 'progressbar', 'aria-label': label, ...percent } : { 'aria-hidden': true })}
      className={mergeClassNames('w-full overflow-hidden rounded-full', className)}
      style={{ height, background: track }}
    >
      {/* The clip gives the fill its round end; the fill is squeezed, so that its whole gradient shows. */}
      <span
        className={mergeClassNames(move, 'overflow-hidden rounded-full')}
        style={{ transform: `translateX(${(1 - done) * 100}%)` }}
      >
        <span
          className={mergeClassNames(move, 'origin-left')}
          style={{ background: color, transform: `scaleX(${done})` }}
        />
      </span>
    </div>
  )
}
