import { type RefObject, useLayoutEffect, useRef } from 'react'
import { clockParts, formatTimerClock, pad2Persian } from '@/study/shared/timerFormat'
import { toPersianDigits } from '@/ui/format/persian'
import { onEachSecond } from '../secondTicks'
import { changeDigit } from './rollDigit'

interface DialTime {
  /** As the dial was last drawn: the seconds to show, and those left on the ring. */
  display: number
  left: number
  /** When the ring is empty; null for a timer that stands. */
  endsAt: number | null
  countUp: boolean
  isHidden: boolean
  /** Digits roll. */
  isLive: boolean
}

/** Writes digits, colon and seconds hand at each second, without a render. */
export function useDialSeconds(
  row: RefObject<HTMLElement | null>,
  hand: RefObject<HTMLElement | null>,
  { display, left, endsAt, countUp, isHidden, isLive }: DialTime,
) {
  const shown = useRef<number | null>(null)
  useLayoutEffect(() => {
    const write = () => {
      const leftNow = endsAt === null ? left : Math.max(0, Math.ceil((endsAt - Date.now()) / 1000))
      const seconds = Math.max(0, Math.floor(countUp ? display + left - leftNow : display + leftNow - left))
      const isExpected = shown.current === null || seconds > shown.current === countUp
      writeTime(row.current!, seconds, isLive && shown.current !== null ? (isExpected ? 1 : -1) : null)
      markRunning(row.current!, hand.current, leftNow, endsAt !== null)
      shown.current = seconds
    }
    write()
    if (endsAt !== null && !isHidden) return onEachSecond(endsAt, false, write)
  }, [row, hand, display, left, endsAt, countUp, isHidden, isLive])
}

function writeTime(row: HTMLElement, seconds: number, roll: 1 | -1 | null) {
  const boxes = row.querySelectorAll('[data-digit]')
  const { hours, minutes, seconds: rest } = clockParts(seconds)
  const time = pad2Persian(minutes) + pad2Persian(rest)
  const digits = boxes.length > time.length ? toPersianDigits(Math.min(hours, 9)) + time : time
  for (const [place, box] of boxes.entries()) changeDigit(box, digits[place]!, roll)
  row.setAttribute('aria-label', formatTimerClock(seconds))
}

/** Colons are bright for a second and dim for a second; the hand stands at the top whenever whole minutes are left. */
function markRunning(row: HTMLElement, hand: HTMLElement | null, left: number, isRunning: boolean) {
  const isOdd = left % 2 === 1
  for (const colon of row.querySelectorAll('[data-colon]')) colon.toggleAttribute('data-dim', isRunning && isOdd)
  if (!hand) return
  hand.style.transform = `rotate(${-6 * (left % 60)}deg)`
  hand.toggleAttribute('data-odd', isOdd)
}
