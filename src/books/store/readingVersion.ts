import { useSyncExternalStore } from 'react'

// Tells screens that the reading record on the device changed. A page turn must not redraw every list of books, so most
// of them hear of it only once the student has stopped for a moment.

const quietMs = 800

let version = 0
const listeners = new Set<() => void>()
let waiting: ReturnType<typeof setTimeout> | undefined

let countsVersion = 0
const countsListeners = new Set<() => void>()

const subscribeTo = (set: Set<() => void>) => (listener: () => void) => {
  set.add(listener)
  return () => {
    set.delete(listener)
  }
}
const subscribe = subscribeTo(listeners)
const subscribeCounts = subscribeTo(countsListeners)

export function notifyPositionChange() {
  version++
  clearTimeout(waiting)
  waiting = setTimeout(flushReadingPositionNotices, quietMs)
}

/** Tells now what waits to be told. */
export function flushReadingPositionNotices() {
  if (waiting === undefined) return
  clearTimeout(waiting)
  waiting = undefined
  for (const listener of listeners) listener()
}

/** Page counts or rounds changed, here, in another window or by a pull: the open book hears of it at once. */
export function notifyCountsChange() {
  countsVersion++
  for (const listener of countsListeners) listener()
  notifyPositionChange()
}

export const useReadingPositionsVersion = () => useSyncExternalStore(subscribe, () => version)
export const useReadingProgressVersion = useReadingPositionsVersion
export const useCountsVersion = () => useSyncExternalStore(subscribeCounts, () => countsVersion)

/** Reads from the device as of a version, so that a component reads again when the version changes. */
export const readAsOf = <Value>(_version: number, read: () => Value) => read()

// Another window wrote.
window.addEventListener('storage', ({ key }) => {
  if (/^study\.(pages|rounds)\./.test(key ?? '')) notifyCountsChange()
  else if (/^study\.(reader\.position|outline)\./.test(key ?? '')) notifyPositionChange()
})
