// Just behind the change, so that a timer that fires a moment early does not read the old second.
const margin = 4

interface Beat {
  listeners: Set<() => void>
  stop: () => void
}

/** By the ms of the second at which they strike. All that shows one timer shares a beat: the phone wakes once. */
const beats = new Map<number, Beat>()

function startBeat(offset: number): Beat {
  const listeners = new Set<() => void>()
  let wakeUp: ReturnType<typeof setTimeout> | undefined

  function plan() {
    clearTimeout(wakeUp)
    if (!document.hidden) wakeUp = setTimeout(strike, 1000 - ((Date.now() - offset) % 1000) + margin)
  }

  function strike() {
    plan()
    if (!document.hidden) for (const listener of [...listeners]) if (listeners.has(listener)) listener()
  }

  plan()
  document.addEventListener('visibilitychange', strike)
  window.addEventListener('focus', strike)
  const beat = {
    listeners,
    stop() {
      clearTimeout(wakeUp)
      document.removeEventListener('visibilitychange', strike)
      window.removeEventListener('focus', strike)
      beats.delete(offset)
    },
  }
  beats.set(offset, beat)
  return beat
}

/**
 * Calls back at every change of the whole seconds since an instant, or up to it. While the page is hidden nothing is
 * planned; it calls back when the page is seen again.
 */
export function onEachSecond(anchor: number, countUp: boolean, onSecond: () => void) {
  const { listeners, stop } = beats.get(anchor % 1000) ?? startBeat(anchor % 1000)
  const listener = () => {
    if (!countUp && anchor <= Date.now()) leave()
    onSecond()
  }
  const leave = () => {
    if (listeners.delete(listener) && !listeners.size) stop()
  }
  listeners.add(listener)
  return leave
}
