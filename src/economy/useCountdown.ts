import { useSyncExternalStore } from 'react'

/** A timer may fire a little early. */
const margin = 4

/** The whole steps left until the target; its user is drawn again at every step. */
export function useCountdown(target: number | null | undefined, step: number) {
  function subscribe(wake: () => void) {
    if (target == null) return () => {}
    let timer: ReturnType<typeof setTimeout> | undefined
    const tick = () => {
      wake()
      const left = target - Date.now()
      if (left > 0) timer = setTimeout(tick, (left % step || step) + margin)
    }
    tick()
    return () => clearTimeout(timer)
  }
  const stepsLeft = () => (target == null ? null : Math.floor(Math.max(0, target - Date.now()) / step))
  return useSyncExternalStore(subscribe, stepsLeft)
}
