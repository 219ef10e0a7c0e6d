import type { ComponentProps } from 'react'

/** A row of tiles that scrolls sideways to the page's edges. With a mouse, which can't swipe, it wraps instead. */
export function TileRail({ gap = 12, ...rest }: ComponentProps<'div'> & { gap?: number }) {
  return (
    <div
      {...rest}
      className="swipe-row -mx-4.5 -my-3 gap-y-6 overscroll-x-contain px-4.5 py-3"
      style={{ columnGap: gap }}
    />
  )
}
