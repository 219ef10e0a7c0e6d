// Just behind the change, so that a timer that fires a moment early does not read the old second.
const margin = 4

/**
 * Calls back at every change of the whole seconds since an instant, or up to it. While the page is hidden nothing is
 * planned; it calls back when the page is seen again.
 */
export function onEachSecond(anchor: number, countUp: boolean, onSecond: () => void) {
  let wakeUp: ReturnType<typeof setTimeout> | undefined

  function plan() {
    clearTimeout(wakeUp)
    const now = Date.now()
    if (document.hidden || (!countUp && anchor <= now)) return
    const wait = countUp ? 1000 - ((now - anchor) % 1000) : (anchor - now) % 1000 || 1000
    wakeUp = setTimeout(tick, wait + margin)
  }

  function tick() {
    plan()
    if (!document.hidden) onSecond()
  }

  plan()
  document.addEventListener('visibilitychange', tick)
  window.addEventListener('focus', tick)
  return () => {
    clearTimeout(wakeUp)
    document.removeEventListener('visibilitychange', tick)
    window.removeEventListener('focus', tick)
  }
}
