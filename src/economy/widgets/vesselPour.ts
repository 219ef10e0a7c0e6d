import css from './vessel/velmorVessel.module.css'
import { freeShare, pourDistance, reserveShare, type VesselContents } from './vesselLevels'

/** A change of the contents to play. */
export interface VesselPour {
  kind: 'burn' | 'drain' | 'add' | 'present' | 'refill' | (string & {})
  /** A new one plays the pour again. */
  id: string | number
  /** For what is burnt, drained or added. */
  amount?: number
}

/** Length of the longest pour, the present, in ms. */
export const vesselLongPourMs = 3200

/** Moves a layer to its place from `from` units below it. */
export interface PourMove {
  className?: string
  from: number
}

interface PourMoves {
  contents?: PourMove
  /** The free level's own movement, on top of that of the contents. */
  free?: PourMove
  /** Whatever stands on the surface. */
  surface?: PourMove
  flame?: PourMove
  /** How fast it is poured. */
  pace?: string
}

export function pourMoves(
  { kind, amount = 0 }: Partial<VesselPour>,
  { free, freeCap, reserve, reserveScale }: VesselContents,
  freeHeight: number,
): PourMoves {
  const onReserve = pourDistance(amount, reserveScale, reserveShare)
  const spent = free > 0 || reserve <= 0 ? pourDistance(amount, freeCap, freeShare) : onReserve
  const ignite = { className: css.ignite, from: 0 }
  switch (kind) {
    case undefined:
      return {}
    case 'burn':
    case 'drain': {
      const sink = { className: css.sink, from: -spent }
      return { contents: sink, surface: sink }
    }
    case 'add': {
      const fill = { className: `${css.fill} ${css.quick}`, from: onReserve }
      return { contents: fill, surface: fill, pace: css.quick }
    }
    case 'present': {
      // The free level rises within contents that rise too.
      const rise = { className: css.rise, from: freeHeight }
      return { contents: rise, free: rise, surface: { ...rise, from: 2 * freeHeight }, pace: css.long }
    }
    case 'refill': {
      const fill = { className: css.fill, from: freeHeight }
      return { free: fill, surface: fill, flame: ignite }
    }
    default:
      return { flame: ignite }
  }
}
