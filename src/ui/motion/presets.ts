import type { Variants } from 'motion/react'
import { motionTokens } from '../theme/tokens'

// Named movements for the elements of ./m: <m.div variants={fadeUp} initial="hidden" animate="show" exit="exit">.
// A leaving element plays its exit inside <AnimatePresence>.

const { duration, ease, spring } = motionTokens

export const springs = spring

/** For large tiles. */
export const tapScaleSoft = { scale: 0.98 }

/** For what slides under the chosen tab or day. */
export const indicatorSpring = { type: 'spring', stiffness: 480, damping: 38 } as const

export const fadeUp = {
  hidden: { opacity: 0, y: 12 },
  show: { opacity: 1, y: 0, transition: { duration: duration.slow, ease: ease.out } },
} satisfies Variants

export const popIn = {
  hidden: { opacity: 0, scale: 0.4 },
  show: { opacity: 1, scale: 1, transition: spring.bouncy },
  exit: { opacity: 0, scale: 0.8, transition: { duration: duration.fast } },
} satisfies Variants

export const zoomFade = {
  hidden: { opacity: 0, scale: 0.95 },
  show: { opacity: 1, scale: 1, transition: { duration: duration.fast, ease: ease.out } },
  exit: { opacity: 0, scale: 0.95, transition: { duration: duration.fast, ease: ease.out } },
} satisfies Variants

export const slideUpSheet = {
  hidden: { y: '100%' },
  show: { y: 0, transition: spring.soft },
  exit: { y: '100%', transition: { duration: duration.base, ease: ease.standard } },
} satisfies Variants

/** Also takes the place of slideUpSheet and zoomFade where the student prefers reduced motion. */
export const fade = {
  hidden: { opacity: 0 },
  show: { opacity: 1, transition: { duration: duration.base } },
  exit: { opacity: 0, transition: { duration: duration.fast } },
} satisfies Variants

/** A container whose children start one after another. */
export function staggerList(staggerSeconds = 0.05, delaySeconds = 0) {
  return {
    hidden: {},
    show: { transition: { staggerChildren: staggerSeconds, delayChildren: delaySeconds } },
  } satisfies Variants
}

// By direction: +1 forward, -1 back, given as `custom` to the element and to its AnimatePresence.

/** Whole pages. */
export const slideByDirection = {
  enter: (direction: number) => ({ opacity: 0, x: -40 * direction }),
  center: { opacity: 1, x: 0, transition: { duration: duration.base, ease: ease.out } },
  exit: (direction: number) => ({
    opacity: 0,
    x: 40 * direction,
    transition: { duration: duration.fast, ease: ease.standard },
  }),
} satisfies Variants

/** Captions and small panes. */
export const nudgeByDirection = {
  enter: (direction: number) => ({ opacity: 0, x: -8 * direction }),
  center: { opacity: 1, x: 0, transition: { duration: 0.2, ease: ease.out } },
  exit: (direction: number) => ({ opacity: 0, x: 8 * direction, transition: { duration: 0.16, ease: ease.out } }),
} satisfies Variants

/** Digits of a counter. */
export const tickByDirection = {
  enter: (direction: number) => ({ opacity: 0, y: 4 * direction }),
  center: { opacity: 1, y: 0, transition: { duration: duration.fast } },
  exit: (direction: number) => ({ opacity: 0, y: -4 * direction, transition: { duration: duration.instant } }),
} satisfies Variants

/** A field that starts to show an error: animate={shakeX}; not under reduced motion. */
export const shakeX = { x: [0, -9, 8, -6, 5, -2, 0], transition: { duration: 0.42 } }
