// The flask is drawn in a space of 80 × 150 units; its liquid stands on the floor and may fill 112 units of the body.

export const vesselFloor = 138
const bodyHeight = 112
const brim = 118
export const freeShare = 0.385
export const reserveShare = 0.47

/** Gifts are counted with the reserve, but drawn with the free allowance. */
export function splitVesselLevels(free: number, reserve: number, giftTotal = 0) {
  const gift = Math.min(Math.max(0, giftTotal), reserve)
  return { free: free + gift, reserve: reserve - gift }
}

export interface VesselContents {
  free: number
  freeCap: number
  reserve: number
  reserveScale: number
  /** Only one of the two is shown, and may fill the whole body. */
  single: boolean
}

export function vesselLevels({ free, freeCap, reserve, reserveScale, single }: VesselContents) {
  const isReserveAlone = single && free <= 0
  const isFreeAlone = single && reserve <= 0
  const height = (amount: number, scale: number, share: number, least: number, isAlone: boolean) => {
    if (isAlone && amount >= scale) return brim
    if (amount <= 0) return 0
    return bodyHeight * Math.max(least, Math.min(1, amount / Math.max(1, scale)) * (isAlone ? 1 : share))
  }
  const reserveHeight = height(reserve, reserveScale, reserveShare, 0.1, isReserveAlone)
  const freeHeight = height(free, freeCap, freeShare, 0.08, isFreeAlone)
  const reserveSurface = vesselFloor - reserveHeight
  const freeSurface = reserveSurface - freeHeight
  return {
    reserveHeight,
    freeHeight,
    reserveSurface,
    freeSurface,
    /** The surface of all that the flask holds. */
    surface: free > 0 ? freeSurface : reserveSurface,
    isEmpty: free <= 0 && reserve <= 0,
  }
}

/** How far the surface moves for an amount, in units: enough to be seen, never so much that it leaps. */
export const pourDistance = (amount: number, scale: number, share: number) =>
  Math.min(18, Math.max(3, (amount / Math.max(1, scale)) * bodyHeight * share))
