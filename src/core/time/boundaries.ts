import { createEmitter } from '../emitter'

const minuteMs = 60_000
const dayMs = 86_400_000
/** Tehran's offset from UTC. It is the same all year, because Iran has no daylight saving time. */
const tehranOffsetMs = 12_600_000

/** Returns the instant at which the Tehran day that contains `now` began. */
export const startOfTehranDay = (now: number) => startOfPeriod(now, dayMs, tehranOffsetMs)

/** Calls the listener at every midnight in Tehran, or when the page becomes visible after it missed one. */
export const subscribeDayChange = createBoundary(dayMs, tehranOffsetMs)

/** Calls the listener at every full minute, or when the page becomes visible after it missed one. */
export const subscribeMinuteChange = createBoundary(minuteMs, 0)

function startOfPeriod(now: number, lengthMs: number, offsetMs: number) {
  return Math.floor((now + offsetMs) / lengthMs) * lengthMs - offsetMs
}

function createBoundary(lengthMs: number, offsetMs: number) {
  const crossings = createEmitter()
  const periodNow = () => startOfPeriod(Date.now(), lengthMs, offsetMs)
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
