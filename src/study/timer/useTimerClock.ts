import { useSyncExternalStore } from 'react'
import { useScreenActive } from '@/ui/env/screenActive'
import type { TimerState } from '../data/records/timer'
import { isStopwatchFocus, timerElapsedSeconds, timerRemainingSeconds } from '../data/timer/timerEngine'
import { onEachSecond } from './secondTicks'

export interface TimerClockReading {
  /** The seconds to show: what is left, or what a stopwatch has counted. */
  display: number
  /** The ring of a stopwatch is its current reward block. */
  ringLeft: number
  ringTotal: number
  /** When the ring is empty, in ms; null unless running. */
  ringEndsAt: number | null
  countUp: boolean
  /** The stopwatch's reward block, counted from 1; else 0. */
  block: number
}

function readTimerClock(timer: TimerState, display: number): TimerClockReading {
  const isRunning = timer.status === 'running'
  if (!isStopwatchFocus(timer)) {
    const ringEndsAt = isRunning && timer.endsAt ? Date.parse(timer.endsAt) : null
    return { display, ringLeft: display, ringTotal: timer.durationSeconds, ringEndsAt, countUp: false, block: 0 }
  }
  const { rewardBlockSeconds: blockSeconds, durationSeconds: capSeconds, segmentStartedAt, elapsedSeconds } = timer
  const ringLeft = display >= capSeconds ? 0 : blockSeconds - (display % blockSeconds)
  const ringEndsAt =
    isRunning && segmentStartedAt ? Date.parse(segmentStartedAt) + 1000 * (display - elapsedSeconds + ringLeft) : null
  return {
    display,
    ringLeft,
    ringTotal: blockSeconds,
    ringEndsAt,
    countUp: true,
    block: Math.floor(display / blockSeconds) + 1,
  }
}

const never = () => () => {}

const secondsNow = (timer: TimerState) =>
  isStopwatchFocus(timer) ? timerElapsedSeconds(timer) : timerRemainingSeconds(timer)

/** For useSyncExternalStore: the seconds that a running timer passes while its screen is seen. */
function useSeconds(timer: TimerState) {
  const isActive = useScreenActive()
  const countUp = isStopwatchFocus(timer)
  const anchor = timer.status === 'running' ? (countUp ? timer.segmentStartedAt : timer.endsAt) : null
  return isActive && anchor ? (onSecond: () => void) => onEachSecond(Date.parse(anchor), countUp, onSecond) : never
}

/** Returns the timer's current reading, and re-renders the component each second. */
export function useTimerClock(timer: TimerState): TimerClockReading {
  const display = useSyncExternalStore(useSeconds(timer), () => secondsNow(timer))
  return readTimerClock(timer, display)
}

/**
 * For a component that writes the seconds itself. It is re-rendered only when a minute or a sixtieth of the ring has
 * passed.
 */
export function useSlowTimerClock(timer: TimerState): TimerClockReading {
  const occasion = useSyncExternalStore(useSeconds(timer), () => {
    const { display, ringLeft, ringTotal, block } = readTimerClock(timer, secondsNow(timer))
    return `${Math.floor(display / 60)} ${Math.ceil((60 * ringLeft) / ringTotal)} ${block}`
  })
  return readingAt(timer, occasion)
}

const readingAt = (timer: TimerState, _occasion: string) => readTimerClock(timer, secondsNow(timer))
