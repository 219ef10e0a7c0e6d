import type { ReactNode } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'

/** One control with the names it has in code above it. */
export function Sample({ name, children, className }: { name: string; children: ReactNode; className?: string }) {
  return (
    <div className="min-w-0">
      <p dir="ltr" className="mb-2 text-end font-medium text-[11px] text-faint">
        {name}
      </p>
      <div className={mergeClassNames('flex flex-wrap items-center gap-3', className)}>{children}</div>
    </div>
  )
}
