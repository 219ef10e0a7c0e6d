import { type RefObject, useLayoutEffect, useRef } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { splitSeconds } from '@/core/time/durations'
import { formatTimerClock } from '../../shared/timerFormat'
import { onEachSecond } from '../secondTicks'
import { changeDigit } from './rollDigit'

export interface DialTime {
  /** As the dial was last drawn: the seconds to show, and those left on the ring. */
  display: number
  leftSeconds: number
  /** When the ring is empty; null for a timer that stands. */
  endsAt: number | null
  countUp: boolean
  isHidden: boolean
  isStill: boolean
}

/** Keeps the written digits and the time's label up to date, without a render. */
export function useDialSeconds(
  row: RefObject<HTMLElement | null>,
  { display, leftSeconds, endsAt, countUp, isHidden, isStill }: DialTime,
) {
  const shown = useRef(display)
  useLayoutEffect(() => {
    const write = () => {
      const leftNowSeconds = endsAt === null ? leftSeconds : Math.max(0, Math.ceil((endsAt - Date.now()) / 1000))
      const seconds = Math.max(
        0,
        Math.floor(countUp ? display + leftSeconds - leftNowSeconds : display + leftNowSeconds - leftSeconds),
      )
      const isExpected = seconds > shown.current === countUp
      writeTime(row.current!, seconds, isStill || isHidden ? null : isExpected ? 1 : -1)
      shown.current = seconds
    }
    write()
    if (endsAt !== null && !isHidden) return onEachSecond(endsAt, false, write)
  }, [row, display, leftSeconds, endsAt, countUp, isHidden, isStill])
}

function writeTime(row: HTMLElement, shownSeconds: number, roll: 1 | -1 | null) {
  const { hours, minutes, seconds } = splitSeconds(shownSeconds)
  const digits: Record<string, number> = {
    hours: Math.min(hours, 9),
    tenMinutes: Math.floor(minutes / 10),
    minutes: minutes % 10,
    tenSeconds: Math.floor(seconds / 10),
    seconds: seconds % 10,
  }
  for (const box of row.querySelectorAll<HTMLElement>('[data-digit]')) {
    changeDigit(box, toPersianDigits(digits[box.dataset.digit!]!), roll)
  }
  row.setAttribute('aria-label', formatTimerClock(shownSeconds))
}
