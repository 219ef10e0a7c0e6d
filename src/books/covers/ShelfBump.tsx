import type { ReactNode } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { useChangeCount } from '@/ui/motion/useChangeCount'
import css from './shelfMotion.module.css'

interface ShelfBumpProps {
  /** The book is on the shelf. */
  on: boolean
  className?: string
  children: ReactNode
}

/** A book hops when it is put on the shelf, and sinks a little when it is taken off. */
export function ShelfBump({ on, className, children }: ShelfBumpProps) {
  const changes = useChangeCount(on)
  return (
    <span
      className={mergeClassNames('inline-block origin-bottom', changes > 0 && (on ? css.hop : css.sink), className)}
    >
      {children}
    </span>
  )
}
