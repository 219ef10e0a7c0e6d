import type { ReactNode } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { coverSizeOf } from './gridMetrics'

/** About the height of the texts beneath a cover. */
const textsHeight = 48

/**
 * Holds one tile, which the browser neither lays out nor paints while it is off the screen. A cover is drawn from several
 * transformed sides, and some dozens of them are enough to make scrolling stutter.
 *
 * The browser also clips such an element, so the padding makes room for the cover's shadow. That padding overlaps the
 * neighbouring tiles and must not catch their taps.
 */
export function TileCell({ w, className, children }: { w: number; className?: string; children: ReactNode }) {
  return (
    <div
      className={mergeClassNames(
        'pointer-events-none -mx-4 -mt-3 -mb-1 box-content shrink-0 px-4 pt-3 pb-1 [content-visibility:auto] *:pointer-events-auto',
        className,
      )}
      style={{ width: w, containIntrinsicHeight: `auto ${coverSizeOf(w).h + textsHeight}px` }}
    >
      {children}
    </div>
  )
}
