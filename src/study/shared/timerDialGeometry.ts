import { clamp } from '@/core/clamp'

const center = 132
const radius = 125
const circumference = 2 * Math.PI * radius

/** The dial is drawn in a square of this edge, its ring about the middle. */
export const dial = { size: 264, center, radius, circumference, stroke: 14 } as const

/** The head is not seen on a ring that is empty or full: it comes between the first two, and goes between the last. */
export const headFades = [0.002, 0.014, 0.986, 0.998] as const

/** The moving parts of the ring, for the fraction of the phase that is still to run. */
export function dialGeometry(left: number) {
  const [empty, low, high, full] = headFades
  return {
    arcOffset: circumference * (1 - left),
    /** The length of the arc's bright end. */
    headLength: Math.min(left, 0.07) * circumference,
    /** In degrees from the top, clockwise. */
    headTurn: 360 * left,
    headOpacity: clamp((left - empty) / (low - empty)) * clamp((full - left) / (full - high)),
  }
}
