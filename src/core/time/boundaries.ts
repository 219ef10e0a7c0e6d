import { createEmitter } from '../emitter'
import { dayMs, minuteMs } from './durations'
import { startOfTehranDay } from './tehranDays'

/** Calls the listener at every midnight in Tehran, or when the page becomes visible after it missed one. */
export const subscribeDayChange = createBoundary(dayMs, startOfTehranDay)

/** Calls the listener at every full minute, or when the page becomes visible after it missed one. */
export const subscribeMinuteChange = createBoundary(minuteMs, now => now - (now % minuteMs))

function createBoundary(lengthMs: number, startOf: (now: number) => number) {
  const crossings = createEmitter()
  const periodNow = () => startOf(Date.now())
  let period = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  // Timers pause while the device sleeps and may also fire early, so the clock decides whether a boundary passed.
  function check() {
    const changed = periodNow() !== period
    watch()
    if (changed) crossings.emit()
  }

  function watch() {
    period = periodNow()
    clearTimeout(timer)
    timer = setTimeout(check, period + lengthMs - Date.now())
  }

  return (listener: () => void) => {
    if (!crossings.hasListeners()) {
      watch()
      document.addEventListener('visibilitychange', check)
    }
    const unsubscribe = crossings.subscribe(listener)
    return () => {
      unsubscribe()
      if (crossings.hasListeners()) return
      clearTimeout(timer)
      document.removeEventListener('visibilitychange', check)
    }
  }
}
