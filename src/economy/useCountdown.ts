import { useSyncExternalStore } from 'react'

/** A timer may fire a little early. */
const marginMs = 4

/** Returns the whole steps left until the target, and re-renders the component at each step. */
export function useCountdown(target: number | null | undefined, stepMs: number) {
  function subscribe(wake: () => void) {
    if (target == null) return () => {}
    let timer: ReturnType<typeof setTimeout> | undefined
    const tick = () => {
      wake()
      const leftMs = target - Date.now()
      if (leftMs > 0) timer = setTimeout(tick, (leftMs % stepMs || stepMs) + marginMs)
    }
    tick()
    return () => clearTimeout(timer)
  }
  const stepsLeft = () => (target == null ? null : Math.floor(Math.max(0, target - Date.now()) / stepMs))
  return useSyncExternalStore(subscribe, stepsLeft)
}
