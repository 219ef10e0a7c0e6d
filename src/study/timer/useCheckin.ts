import { useSyncExternalStore } from 'react'
import type { TimerState } from '../data/records/timer'
import { type CheckinWindow, nextCheckin } from '../data/timer/timerEngine'

export interface Checkin {
  state: 'due' | 'missed'
  /** The stopwatch's reading when the check-in came due, or when it paused for lack of an answer. */
  minutes: number
  /** How long the student still has to answer. */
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

/** Returns the stopwatch's check-in while one is due or was missed, and otherwise null. */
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
