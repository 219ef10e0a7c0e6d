import type { Variants } from 'motion/react'
import { motionTokens } from '../theme/tokens'

// The glint is apart from the other presets because the first screen needs it, and none of them.

const { ease } = motionTokens

export const glintSweep = {
  rest: { x: -24, opacity: 0 },
  glint: { x: [-24, 54], opacity: [0, 0.55, 0.55, 0], transition: { duration: 0.9, ease: ease.inOut } },
} satisfies Variants

/** The first glint after a mark appears, then one at each interval; in ms. */
export const glintTiming = { firstMs: 3000, everyMs: 12_000 }
