import { toPersianDigits } from '@/core/format/persian'
import type { ClockMotion } from '../clockMotion'
import { digitRoll } from './rollDigit'

/** A strip of the digits that one place of the seconds goes through, the first at its foot, and how it moves. */
export interface Reel {
  digits: string[]
  motion: ClockMotion
}

/** `digitAt` gives the digit for the whole seconds that the reel's round has run. */
function createReel(seconds: number, digitAt: (second: number) => number): Reel {
  const digits = [digitAt(seconds - 1)]
  const place = () => ({ transform: `translateY(${(digits.length - 1) * digitRoll.height}em)` })
  const keyframes: Keyframe[] = [{ offset: 0, ...place() }]
  const places = Array.from({ length: seconds }, (_, second) => {
    if (digitAt(second) !== digits.at(-1)) {
      keyframes.push({ offset: second / seconds, easing: digitRoll.easing, ...place() })
      digits.push(digitAt(second))
      keyframes.push({ offset: (second + digitRoll.ms / 1000) / seconds, ...place() })
    }
    return place()
  })
  keyframes.push({ offset: 1, ...place() })
  return {
    digits: digits.map(digit => toPersianDigits(digit)),
    motion: { keyframes, seconds, settlesInMs: digitRoll.ms, standAt: second => places[second]! },
  }
}

const reelsOf = (shown: (second: number) => number) => [
  createReel(60, second => Math.floor(shown(second) / 10)),
  createReel(10, second => shown(second) % 10),
]

/** Tens and ones. */
export const reels = { down: reelsOf(second => (60 - second) % 60), up: reelsOf(second => second) }
