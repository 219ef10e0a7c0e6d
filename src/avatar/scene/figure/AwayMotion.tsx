import { type ReactNode, useLayoutEffect, useRef } from 'react'
import { useReducedMotion } from '@/ui/env/signals'

const place = (x: number, y: number, opacity: number) => ({ transform: `translate(${x}px, ${y}px)`, opacity })
const gone = place(-112, -12, 0)
const seated = place(0, 0, 1)

/** Back with the chair, up, and off to the left with a small bob; the last steps fade. */
const walkOut: Keyframe[] = [
  { ...place(5, -1, 1), offset: 0.13, easing: 'ease-out' },
  { ...place(1, -15, 1), offset: 0.36, easing: 'ease-in-out' },
  { ...place(-24, -12, 1), offset: 0.56, easing: 'linear' },
  { ...place(-56, -15.5, 0.92), offset: 0.79, easing: 'ease-in' },
  gone,
]

type AwayMotionProps = {
  away: boolean
  /** Nothing to see on the way out: gone at once. */
  empty?: boolean
  children?: ReactNode
}

/** Moves a part of the figure out of the picture and back. What is newly drawn is where it belongs, without the walk. */
export function AwayMotion({ away, empty = false, children }: AwayMotionProps) {
  const still = useReducedMotion()
  const part = useRef<SVGGElement>(null)
  const wasAway = useRef(away)
  const move = useRef<Animation>(undefined)

  useLayoutEffect(() => {
    if (wasAway.current === away) return
    wasAway.current = away
    // It may turn round half-way.
    const { transform, opacity } = getComputedStyle(part.current!)
    const from = move.current?.playState === 'running' ? { transform, opacity } : away ? seated : gone
    move.current?.cancel()
    if (still || (away && empty)) return
    move.current = part.current!.animate(
      [{ ...from, easing: 'ease-out' }, ...(away ? walkOut : [seated])],
      away ? 1700 : 500,
    )
  }, [away, empty, still])

  return (
    <g ref={part} style={away ? gone : undefined}>
      {children}
    </g>
  )
}
