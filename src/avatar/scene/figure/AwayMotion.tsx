import type { TargetAndTransition } from 'motion/react'
import type { ReactNode } from 'react'
import { useReducedMotion } from '@/ui/env/signals'
import { m } from '@/ui/motion/m'

const gone = { x: -112, y: -12, opacity: 0 }
const seated = { x: 0, y: 0, opacity: 1 }
const atOnce = { duration: 0 }

/** Back with the chair, up, and off to the left with a small bob; the last steps fade. */
const walkOut: TargetAndTransition = {
  x: [0, 5, 1, -24, -56, gone.x],
  y: [0, -1, -15, -12, -15.5, gone.y],
  opacity: [1, 1, 1, 1, 0.92, gone.opacity],
  transition: {
    duration: 1.7,
    times: [0, 0.13, 0.36, 0.56, 0.79, 1],
    ease: ['easeOut', 'easeOut', 'easeInOut', 'linear', 'easeIn'],
  },
}
const slideBack: TargetAndTransition = { ...seated, transition: { duration: 0.5, ease: 'easeOut' } }

type AwayMotionProps = {
  away: boolean
  /** Nothing to see on the way out: gone at once. */
  empty?: boolean
  children?: ReactNode
}

/** Moves a part of the figure out of the picture and back. What is newly drawn is where it belongs, without the walk. */
export function AwayMotion({ away, empty = false, children }: AwayMotionProps) {
  const still = useReducedMotion()
  const move = away ? walkOut : slideBack
  const jump = { ...(away ? gone : seated), transition: atOnce }
  return (
    <m.g initial={false} animate={still || (away && empty) ? jump : move}>
      {children}
    </m.g>
  )
}
