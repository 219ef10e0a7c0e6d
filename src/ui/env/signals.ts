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

/** For code outside of React. A component uses `useReducedMotion`, which follows the setting. */
export const prefersReducedMotion = reducedMotion.matches

export function useReducedMotion() {
  return useSyncExternalStore(reducedMotion.subscribe, reducedMotion.matches, no)
}

export function useCanHover() {
  return useSyncExternalStore(hover.subscribe, hover.matches, no)
}

let hasTabbed = false

function subscribeTabbing(onChange: () => void) {
  function notice({ key }: KeyboardEvent) {
    if (key !== 'Tab') return
    hasTabbed = true
    onChange()
  }
  window.addEventListener('keydown', notice, { capture: true })
  return () => window.removeEventListener('keydown', notice, { capture: true })
}

/**
 * True where keys may move the focus. Only there does a screen that is out of sight have to be `inert`: setting it makes the
 * browser restyle everything inside, which takes a weak phone a fifth of a second with each tap on a tab.
 */
export function useHasKeyboard() {
  const hasMouse = useCanHover()
  return useSyncExternalStore(subscribeTabbing, () => hasTabbed, no) || hasMouse
}

const never = () => () => {}
const isMarkedLow = () => document.documentElement.hasAttribute('data-lowfx')

/** A weak device; the page is marked before its first paint and stays so. */
export function useLowEffects() {
  return useSyncExternalStore(never, isMarkedLow, no)
}

/** On a weak device decoration rests for most of the time; the page is marked so meanwhile. */
export const isAmbientRest = () => document.documentElement.hasAttribute('data-ambient-rest')

const isRestHeld = () => document.documentElement.hasAttribute('data-rest-held')

function subscribeRestHeld(onChange: () => void) {
  const marks = new MutationObserver(onChange)
  marks.observe(document.documentElement, { attributeFilter: ['data-rest-held'] })
  return () => marks.disconnect()
}

/** True while what moves is paused as well. After a tap that follows a little later. */
export function useRestHeld() {
  return useSyncExternalStore(subscribeRestHeld, isRestHeld, no)
}

function subscribeVisibility(onChange: () => void) {
  document.addEventListener('visibilitychange', onChange)
  return () => document.removeEventListener('visibilitychange', onChange)
}

export function usePageVisible() {
  return useSyncExternalStore(subscribeVisibility, () => document.visibilityState === 'visible')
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
