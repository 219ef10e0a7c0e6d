/*
 * Lays out a section's title in one row, with a mark before it and room for a small button at the
 * end. A title that is too long is cut off rather than wrapped.
 */
import type { ReactNode } from 'react'
import { SparkIcon } from '../brand/SparkIcon'

interface SectionHeadingProps {
  children: ReactNode
  /**
   * Left out, it becomes a small spark; null gives a heading without a mark.
   */
  mark?: ReactNode
  /** The text of a small button at the end; shown with onAction only. */
  action?: ReactNode
  onAction?: () => void
}

export function SectionHeading({
  children,
  mark = <SparkIcon size={14} className="text-brand-text" />,
  action,
  onAction,
}: SectionHeadingProps) {
  return (
    <div className="flex items-baseline gap-1.5">
      {mark}
      <h2 className="min-w-0 flex-1 truncate font-black text-[16px] text-ink">{children}</h2>
      {action && onAction && (
        <button
          type="button"
          onClick={onAction}
          className="-my-2 -me-2 shrink-0 rounded-vm-sm px-2 py-2 font-extrabold text-[12.5px] text-brand-text"
        >
          {action}
        </button>
      )}
    </div>
  )
}
