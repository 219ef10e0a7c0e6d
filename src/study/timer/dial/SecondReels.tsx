import { useRef } from 'react'
import { useClockMotion } from '../clockMotion'
import { type Reel, reels } from './reels'
import { digitRoll } from './rollDigit'

interface SecondReelsProps {
  /** A reading of the running timer: the seconds that it shows, those left on its ring, and when that is empty. */
  display: number
  leftSeconds: number
  endsAt: number
  countUp: boolean
  rolls: boolean
  /** Styles the box around each digit, which has to clip it. */
  className?: string
}

/** The two digits of the seconds, which go on by themselves. */
export function SecondReels({ display, leftSeconds, endsAt, countUp, rolls, className }: SecondReelsProps) {
  // Those of a stopwatch count on after its ring's end, and come round at a whole minute.
  const end = endsAt + (countUp ? 1000 * (60 - ((display + leftSeconds) % 60)) : 0)
  return reels[countUp ? 'up' : 'down'].map(({ digits, motion }) => (
    <span key={motion.seconds} aria-hidden className={className}>
      <Strip digits={digits} motion={motion} rolls={rolls} endsAt={end} />
    </span>
  ))
}

function Strip({ digits, motion, rolls, endsAt }: Reel & { rolls: boolean; endsAt: number }) {
  const strip = useRef<HTMLSpanElement>(null)
  useClockMotion(strip, motion, endsAt, rolls)
  return (
    <span
      ref={strip}
      className="absolute inset-x-0 bottom-0 flex flex-col-reverse text-center"
      style={{ lineHeight: digitRoll.height }}
    >
      {digits.map((digit, index) => (
        // WebKit cuts a line's height down to whole pixels, and the strip moves by the exact one.
        <span key={index} style={{ height: `${digitRoll.height}em` }}>
          {digit}
        </span>
      ))}
    </span>
  )
}
