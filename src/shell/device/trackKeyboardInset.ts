import { isNativeAndroid } from '@/core/android/platform'
import {
  type KeyboardAnimation,
  setKeyboardAnimation,
  setKeyboardInset,
  setKeyboardInsetListener,
} from '@/ui/sheet/keyboardInset'

declare global {
  interface Window {
    // The Android shell calls these.
    __setKeyboardInset?: (px: number, immediate?: boolean) => void
    __setKeyboardAnimation?: (animation: KeyboardAnimation) => void
  }
}

/** Keeps `--study-keyboard-inset` equal to the height that the on-screen keyboard covers. Returns its cleanup. */
export function trackKeyboardInset(): () => void {
  const stop = isNativeAndroid() ? trackNative() : trackViewport()
  return () => {
    stop()
    applyKeyboardInset(0)
  }
}

function applyKeyboardInset(px: number) {
  const screen = document.getElementById('device-screen')
  // The property is not inherited, so that changing it doesn't restyle the whole page. It therefore has to be set on
  // every element that uses it.
  for (const element of [screen, ...(screen?.querySelectorAll<HTMLElement>('[data-keyboard-inset]') ?? [])]) {
    element?.style.setProperty('--study-keyboard-inset', `${Math.max(0, px)}px`)
  }
}

function trackNative() {
  setKeyboardInsetListener(applyKeyboardInset)
  window.__setKeyboardInset = setKeyboardInset
  window.__setKeyboardAnimation = setKeyboardAnimation
  return () => {
    delete window.__setKeyboardInset
    delete window.__setKeyboardAnimation
    setKeyboardInsetListener(() => {})
  }
}

function trackViewport() {
  const viewport = window.visualViewport
  if (!viewport) return () => {}
  const stop = new AbortController()
  const { signal } = stop
  const update = () =>
    applyKeyboardInset(
      isEditable(document.activeElement) ? window.innerHeight - viewport.height - viewport.offsetTop : 0,
    )
  const updateSoon = () => void requestAnimationFrame(() => signal.aborted || update())
  viewport.addEventListener('resize', update, { signal })
  viewport.addEventListener('scroll', update, { signal })
  window.addEventListener('resize', update, { signal })
  document.addEventListener('focusin', updateSoon, { signal })
  document.addEventListener('focusout', updateSoon, { signal })
  return () => stop.abort()
}

const plainInputs = /^(button|checkbox|color|file|hidden|image|radio|range|reset|submit)$/

function isEditable(element: Element | null) {
  if (element instanceof HTMLInputElement) return !plainInputs.test(element.type)
  return (
    element instanceof HTMLTextAreaElement ||
    element instanceof HTMLIFrameElement ||
    (element instanceof HTMLElement && element.isContentEditable)
  )
}
