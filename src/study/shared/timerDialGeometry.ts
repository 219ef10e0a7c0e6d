import { clamp } from '@/core/clamp'

const center = 132
const radius = 125
const circumference = 2 * Math.PI * radius

/** The dial is drawn in a square of this edge, its ring about the middle. */
export const dial = { size: 264, center, radius, circumference, stroke: 14 } as const

/** The moving parts of the ring, for the fraction of the phase that is still to run. */
export function dialGeometry(left: number) {
  const head = Math.min(left, 0.07) * circumference
  const angle = 2 * Math.PI * left - Math.PI / 2
  return {
    arcOffset: circumference * (1 - left),
    headLength: head,
    headOffset: head - left * circumference,
    x: center + radius * Math.cos(angle),
    y: center + radius * Math.sin(angle),
    /** The head is not seen on a ring that is full or empty. */
    headOpacity: clamp((left - 0.002) / 0.012) * clamp((0.998 - left) / 0.012),
  }
}
