import { useSyncExternalStore } from 'react'
import { createEmitter } from '@/core/emitter'

// Tells screens that the reading record on the device changed. A page turn must not redraw every list of books, so most
// of them hear of it only once the student has stopped for a moment.

const quietMs = 800

let version = 0
const positionChanges = createEmitter()
let waiting: ReturnType<typeof setTimeout> | undefined

let countsVersion = 0
const countsChanges = createEmitter()

export function notifyPositionChange() {
  version++
  clearTimeout(waiting)
  waiting = setTimeout(flushReadingPositionNotices, quietMs)
}

/** Notifies the screens now if a notification is waiting for the student to pause. */
export function flushReadingPositionNotices() {
  if (waiting === undefined) return
  clearTimeout(waiting)
  waiting = undefined
  positionChanges.emit()
}

/** Page counts or rounds changed, here, in another window or by a pull: the open book hears of it at once. */
export function notifyCountsChange() {
  countsVersion++
  countsChanges.emit()
  notifyPositionChange()
}

export const useReadingPositionsVersion = () => useSyncExternalStore(positionChanges.subscribe, () => version)
export const useCountsVersion = () => useSyncExternalStore(countsChanges.subscribe, () => countsVersion)

/**
 * The React Compiler caches a call by its arguments and can't see localStorage change. Passing the version makes it
 * read again; without it the screen keeps the old value.
 */
export const readAsOf = <Value>(_version: number, read: () => Value) => read()

// Another window wrote.
window.addEventListener('storage', ({ key }) => {
  if (/^study\.(pages|rounds)\./.test(key ?? '')) notifyCountsChange()
  else if (/^study\.(reader\.position|outline)\./.test(key ?? '')) notifyPositionChange()
})
