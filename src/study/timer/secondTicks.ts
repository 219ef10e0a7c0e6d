import { createEmitter, type Emitter } from '@/core/emitter'

// Just behind the change, so that a timer that fires a moment early does not read the old second.
const marginMs = 4

interface Beat {
  strikes: Emitter
  stop: () => void
}

/**
 * The running beats, by the millisecond of each second at which they strike. Everything that shows the same timer
 * shares one beat, so the phone wakes once a second.
 */
const beats = new Map<number, Beat>()

function startBeat(offsetMs: number): Beat {
  const strikes = createEmitter()
  let wakeUp: ReturnType<typeof setTimeout> | undefined

  function plan() {
    clearTimeout(wakeUp)
    if (!document.hidden) wakeUp = setTimeout(strike, 1000 - ((Date.now() - offsetMs) % 1000) + marginMs)
  }

  function strike() {
    plan()
    if (!document.hidden) strikes.emit()
  }

  plan()
  document.addEventListener('visibilitychange', strike)
  window.addEventListener('focus', strike)
  const beat = {
    strikes,
    stop() {
      clearTimeout(wakeUp)
      document.removeEventListener('visibilitychange', strike)
      window.removeEventListener('focus', strike)
      beats.delete(offsetMs)
    },
  }
  beats.set(offsetMs, beat)
  return beat
}

/**
 * Calls back at every change of the whole seconds since an instant, or up to it. While the page is hidden nothing is
 * planned; it calls back when the page is seen again.
 */
export function onEachSecond(anchor: number, countUp: boolean, onSecond: () => void) {
  const { strikes, stop } = beats.get(anchor % 1000) ?? startBeat(anchor % 1000)
  let hasLeft = false
  const unsubscribe = strikes.subscribe(() => {
    if (!countUp && anchor <= Date.now()) leave()
    onSecond()
  })
  const leave = () => {
    // Leaving twice must not stop a newer beat that has taken this one's place.
    if (hasLeft) return
    hasLeft = true
    unsubscribe()
    if (!strikes.hasListeners()) stop()
  }
  return leave
}
