import { useSyncExternalStore } from 'react'
import type { TimerState } from '../data/records/timer'
import { type CheckinWindow, nextCheckin } from '../data/timer/timerEngine'

export interface Checkin {
  state: 'due' | 'missed'
  /** Of the stopwatch, at which it asked or stood still. */
  minutes: number
  /** Left to answer. */
  secondsLeft: number
}

function secondsToAnswer(window: CheckinWindow | null, now: number) {
  return window && now >= window.dueAt ? Math.max(0, Math.ceil((window.deadline - now) / 1000)) : null
}

/** Sleeps until the question is due, then wakes each second. */
function watchCheckin(dueAt: number, onChange: () => void) {
  let wakeUp: ReturnType<typeof setTimeout>
  const plan = () => {
    const waitMs = dueAt - Date.now()
    wakeUp = setTimeout(tick, waitMs > 0 ? waitMs + 4 : 1000)
  }
  const tick = () => {
    plan()
    onChange()
  }
  plan()
  return () => clearTimeout(wakeUp)
}

const never = () => () => {}

/** What a stopwatch has to ask or to tell; null most of the time. */
export function useCheckin(timer: TimerState): Checkin | null {
  const window = nextCheckin(timer)
  const dueAt = window?.dueAt
  const subscribe = dueAt === undefined ? never : (onChange: () => void) => watchCheckin(dueAt, onChange)
  const secondsLeft = useSyncExternalStore(subscribe, () => secondsToAnswer(window, Date.now()))
  if (window && secondsLeft !== null) return { state: 'due', minutes: Math.round(window.boundary / 60), secondsLeft }
  if (timer.mode === 'stopwatch' && timer.status === 'paused' && timer.checkinMissed)
    return { state: 'missed', minutes: Math.round(timer.elapsedSeconds / 60), secondsLeft: 0 }
  return null
}
