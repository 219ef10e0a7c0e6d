import type { ReactNode } from 'react'
import { mergeClassNames } from '../mergeClassNames'

/** The content of a tab page; its end clears the floating tab bar, which wide frames don't have. */
export function PageBody({ children, className }: { children: ReactNode; className?: string }) {
  return (
    <div
      dir="rtl"
      className={mergeClassNames(
        'pt-2 pb-[calc(120px+var(--study-safe-area-bottom))] @expanded/app:pb-[calc(24px+var(--study-safe-area-bottom))]',
        className,
      )}
    >
      {children}
    </div>
  )
}
