import { type CSSProperties, useRef } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { type ClockMotion, useClockMotion } from './clockMotion'

const turnAt = (second: number) => ({ transform: `rotate(${6 * second}deg)` })
const orbit: ClockMotion = { keyframes: [turnAt(0), turnAt(60)], seconds: 60, standAt: turnAt }

interface SecondsHandProps {
  /** Says where it stands while there is no end. */
  leftSeconds: number
  endsAt: number | null
  className?: string
  style?: CSSProperties
}

/** Turns once a minute, and passes the top whenever whole minutes are left. */
export function SecondsHand({ leftSeconds, endsAt, className, style }: SecondsHandProps) {
  const hand = useRef<HTMLSpanElement>(null)
  useClockMotion(hand, orbit, endsAt)
  return (
    <span
      ref={hand}
      aria-hidden
      className={mergeClassNames('transform-(--standing)', className)}
      style={{ ...style, '--standing': turnAt(-leftSeconds % 60).transform } as CSSProperties}
    />
  )
}
