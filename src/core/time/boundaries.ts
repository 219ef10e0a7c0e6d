import { useSyncExternalStore } from 'react'
import { createEmitter } from '../emitter'

const minuteMs = 60_000
const dayMs = 86_400_000
/** Iran keeps this distance to UTC all year. */
const tehranOffsetMs = 12_600_000

/** The instant at which the Tehran day of `now` began. */
export const startOfTehranDay = (now: number) => startOfPeriod(now, dayMs, tehranOffsetMs)

/** Calls back at every midnight in Tehran, or as soon as the page is seen again after one. */
export const subscribeDayChange = createBoundary(dayMs, tehranOffsetMs)

/** Calls back at every full minute, or as soon as the page is seen again after one. */
export const subscribeMinuteChange = createBoundary(minuteMs, 0)

/** The instant at which today began in Tehran; its user is drawn again at midnight. */
export const useTehranDay = () => useSyncExternalStore(subscribeDayChange, today, today)

const today = () => startOfTehranDay(Date.now())

function startOfPeriod(now: number, length: number, offset: number) {
  return Math.floor((now + offset) / length) * length - offset
}

function createBoundary(length: number, offset: number) {
  const crossings = createEmitter()
  const periodNow = () => startOfPeriod(Date.now(), length, offset)
  let period = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  // Timers sleep with the device and may fire early, so the clock decides.
  function check() {
    const changed = periodNow() !== period
    watch()
    if (changed) crossings.emit()
  }

  function watch() {
    period = periodNow()
    clearTimeout(timer)
    timer = setTimeout(check, period + length - Date.now())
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
