import { Children, type ReactNode } from 'react'
import { useReducedMotion } from '@/ui/env/signals'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { m } from '@/ui/motion/m'
import { fadeUp } from '@/ui/motion/presets'

/** Rows further down are off the screen. They skip the entrance, so that a long list is there at once. */
const staggeredRows = 12

interface StaggeredColumnProps {
  staggerSeconds?: number
  className?: string
  children: ReactNode
}

/** A column whose children fade up one after another. */
export function StaggeredColumn({ staggerSeconds = 0.04, className, children }: StaggeredColumnProps) {
  const isStill = useReducedMotion()
  const { hidden, show } = fadeUp
  return (
    <div className={mergeClassNames('flex flex-col gap-2.5', className)}>
      {Children.map(
        children,
        (child, index) =>
          child && (
            <m.div
              initial={isStill || index >= staggeredRows ? false : hidden}
              animate={{ ...show, transition: { ...show.transition, delay: index * staggerSeconds } }}
            >
              {child}
            </m.div>
          ),
      )}
    </div>
  )
}
