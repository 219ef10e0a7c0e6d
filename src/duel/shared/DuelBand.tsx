import type { CSSProperties } from 'react'
import css from './duelBand.module.css'

/** Paints the two sides' colours behind the top `height` px of a card, or behind all of it. */
export const DuelBand = ({ height }: { height?: number }) => (
  <div
    aria-hidden
    className={css.band}
    style={height ? ({ '--band-height': `${height}px` } as CSSProperties) : undefined}
  />
)
