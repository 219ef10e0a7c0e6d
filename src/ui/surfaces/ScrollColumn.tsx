import type { ReactNode } from 'react'
import { mergeClassNames } from '../mergeClassNames'

/** A scroll area that fills the rest of a column. A given className replaces its gap and side margins. */
export function ScrollColumn({ children, className = 'gap-3.5 px-4.5' }: { children: ReactNode; className?: string }) {
  return (
    <div
      dir="rtl"
      className={mergeClassNames(
        'flex min-h-0 flex-1 flex-col overflow-y-auto overscroll-contain pt-1 pb-[max(20px,var(--study-safe-area-bottom))] *:shrink-0 no-scrollbar',
        className,
      )}
    >
      {children}
    </div>
  )
}
