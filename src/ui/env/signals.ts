import { useSyncExternalStore } from 'react'

const no = () => false

function mediaSignal(query: string) {
  let media: MediaQueryList | undefined
  const list = () => (media ??= window.matchMedia(query))
  return {
    matches: () => list().matches,
    subscribe(onChange: () => void) {
      list().addEventListener('change', onChange)
      return () => list().removeEventListener('change', onChange)
    },
  }
}

const reducedMotion = mediaSignal('(prefers-reduced-motion: reduce)')
const hover = mediaSignal('(pointer: fine) and (hover: hover)')

export function useReducedMotion() {
  return useSyncExternalStore(reducedMotion.subscribe, reducedMotion.matches, no)
}

export function useCanHover() {
  return useSyncExternalStore(hover.subscribe, hover.matches, no)
}

const never = () => () => {}
const isMarkedLow = () => document.documentElement.hasAttribute('data-lowfx')

/** A weak device; the page is marked before its first paint and stays so. */
export function useLowEffects() {
  return useSyncExternalStore(never, isMarkedLow, no)
}

function subscribeOnline(onChange: () => void) {
  window.addEventListener('online', onChange)
  window.addEventListener('offline', onChange)
  return () => {
    window.removeEventListener('online', onChange)
    window.removeEventListener('offline', onChange)
  }
}

export function useOnline() {
  return useSyncExternalStore(
    subscribeOnline,
    () => navigator.onLine,
    () => true,
  )
}
