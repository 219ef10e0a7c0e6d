/*
 * Lays its children out in equal columns, which `minmax(0, 1fr)` lets shrink below their content's
 * width.
 */
import type { ComponentProps } from 'react'

export function TileGrid({ cols, ...rest }: ComponentProps<'div'> & { cols: number }) {
  return (
    <div
      {...rest}
      className="relative grid justify-items-center gap-x-2.5 gap-y-6"
      style={{ gridTemplateColumns: `repeat(${cols}, minmax(0, 1fr))` }}
    />
  )
}
