import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'

/**
 * Implements swipe-back as a native scroll of the strip that holds the top page and the one before it, so the browser
 * moves both without script. `swipedFrom` is the signature of the stack that a swipe has just left; the student has
 * already seen that page slide out, so it must not be animated again.
 */
export function useSwipeBack(isEnabled: boolean, signature: string, onBack: () => void) {
  const strip = useRef<HTMLDivElement>(null)
  const [swipedFrom, setSwipedFrom] = useState<string | null>(null)
  const goBack = useLatestCallback(() =>
    flushSync(() => {
      setSwipedFrom(signature)
      onBack()
    }),
  )
  // The signature is a dependency so that the scroll position is reset whenever the stack changes.
  useLayoutEffect(
    () => (isEnabled && strip.current ? watchSwipes(strip.current, goBack) : undefined),
    [isEnabled, signature, goBack],
  )
  // `swipedFrom` applies only to the change of the stack that the swipe caused.
  useEffect(() => setSwipedFrom(null), [signature])
  return { strip, swipedFrom }
}

/** A touch that moves this far sideways, in px, is a swipe. */
const swipeSlop = 8
const settleMs = 160

function watchSwipes(strip: HTMLElement, goBack: () => void) {
  const stop = new AbortController()
  const options = { passive: true, signal: stop.signal }
  let startX: number | null = null
  let isTouched = false
  let isSwipe = false
  let settleTimer = 0

  function rest() {
    clearTimeout(settleTimer)
    isSwipe = false
    strip.removeAttribute('data-swiping')
    strip.scrollLeft = 0
  }

  function settle() {
    if (!isSwipe || isTouched) return
    if (strip.scrollLeft >= strip.clientWidth - 2) {
      goBack()
      rest()
    } else if (strip.scrollLeft < 1) rest()
  }

  function settleSoon() {
    clearTimeout(settleTimer)
    settleTimer = window.setTimeout(settle, settleMs)
  }

  function end() {
    isTouched = false
    startX = null
    delete strip.dataset.swipeOff
    if (isSwipe) settleSoon()
  }

  strip.addEventListener(
    'touchstart',
    ({ touches, target }) => {
      isTouched = true
      const [touch] = touches
      if (touches.length === 1 && touch && !ownsSwipes(target as Element, strip)) startX = touch.clientX
      else {
        // This also cancels an earlier swipe that is still settling.
        rest()
        startX = null
        strip.dataset.swipeOff = ''
      }
    },
    options,
  )
  strip.addEventListener(
    'touchmove',
    ({ touches: [touch] }) => {
      if (startX !== null && touch && Math.abs(touch.clientX - startX) > swipeSlop) isSwipe = true
    },
    options,
  )
  strip.addEventListener('touchend', event => event.touches.length === 0 && end(), options)
  strip.addEventListener(
    'touchcancel',
    () => {
      end()
      rest()
    },
    options,
  )
  strip.addEventListener(
    'scroll',
    () => {
      if (isSwipe) {
        strip.toggleAttribute('data-swiping', true)
        settleSoon()
      } else if (strip.scrollLeft !== 0) strip.scrollLeft = 0
    },
    options,
  )
  strip.addEventListener('scrollend', settle, options)
  window.addEventListener('resize', rest, options)

  return () => {
    stop.abort()
    delete strip.dataset.swipeOff
    rest()
  }
}

const ownSwipes =
  'input, textarea, select, canvas, [contenteditable]:not([contenteditable="false"]), [role="slider"], [data-no-back-swipe]'

/** Returns true if the touch is on a control or inside something that scrolls sideways itself. */
function ownsSwipes(target: Element, strip: Element) {
  if (target.closest(ownSwipes)) return true
  for (let element: Element | null = target; element && element !== strip; element = element.parentElement) {
    const isWider = element.scrollWidth > element.clientWidth + 2
    if (isWider && /auto|scroll/.test(getComputedStyle(element).overflowX)) return true
  }
  return false
}
