import { type RefObject, useEffect } from 'react'
import type { OpenPdf } from '../openPdf'
import type { PageNavigator } from './pageNavigator'
import type { PageZoom } from './pageZoom'
import { thinScrollEvents } from './thinScrollEvents'

/** A touch that follows a pen so soon is the hand that holds it. */
const restingHandMs = 500

/** Adds the wheel zoom, and lets two fingers move the pages without drawing or selecting, whatever the tool. */
export function useStageGestures(
  stage: RefObject<HTMLElement | null>,
  pdf: OpenPdf,
  pages: PageNavigator,
  zoom: PageZoom,
) {
  useEffect(() => {
    const element = stage.current
    if (!element) return
    const listening = new AbortController()
    const options = { signal: listening.signal, capture: true }
    const fingers = new Map<number, EventTarget | null>()

    function onWheel(event: WheelEvent) {
      pages.release()
      if (!event.ctrlKey && !event.metaKey) return
      event.preventDefault()
      const { left, top } = element!.getBoundingClientRect()
      zoom.zoomByWheel(event.deltaY, event.clientX - left, event.clientY - top)
    }

    /** The fingers have begun a stroke, a shape or a selection by now. */
    function callOffPresses() {
      for (const [pointerId, pressed] of [...fingers]) {
        pressed?.dispatchEvent(new PointerEvent('pointercancel', { bubbles: true, pointerId }))
      }
    }

    /** Without such a tool, the browser scrolls the pages under a finger. */
    const isToolInHand = () => pdf.modes.getActiveInteractionMode()?.wantsRawTouch !== false

    let penSeenAt = -restingHandMs
    const isPenNear = () => performance.now() - penSeenAt < restingHandMs

    /** The viewer doesn't tell pointers apart, and would draw lines between the pen and the hand. */
    function keepHandOut(event: PointerEvent) {
      if (event.pointerType === 'pen') {
        if (!isPenNear()) callOffPresses()
        // Where nothing is drawn, a hand does no harm once the pen is lifted.
        penSeenAt = event.buttons || isToolInHand() ? performance.now() : -restingHandMs
      } else if (event.pointerType === 'touch' && isPenNear()) {
        event.stopImmediatePropagation()
      }
      // A press that was called off has sent an event of its own, but its finger is still there.
      const isOver = event.type === 'pointerup' || event.type === 'pointercancel'
      if (isOver && event.isTrusted) fingers.delete(event.pointerId)
    }

    function onPress({ pointerId, pointerType, isPrimary, target }: PointerEvent) {
      pages.release()
      if (isPrimary) fingers.clear()
      // The thumb that holds the phone may rest on a bar. Then the only finger on the pages isn't the primary one.
      if (fingers.size === 0) pdf.all.modes.resume()
      if (pointerType !== 'touch') return
      if (fingers.size > 0) {
        callOffPresses()
        pdf.selection.clear()
        pdf.all.modes.pause()
      }
      fingers.set(pointerId, target)
    }

    /** A page that was zoomed away under a finger is in no document any more. */
    const isElsewhere = (target: Element) => target.isConnected && !element.contains(target)

    let lastMiddle: { x: number; y: number } | null = null
    function followTwoFingers(event: TouchEvent) {
      const { type, cancelable } = event
      const touches = isPenNear() ? [] : [...event.touches].filter(({ target }) => !isElsewhere(target as Element))
      const isHeldElsewhere = touches.length < 2 && event.touches.length > 1
      // The viewer would zoom between a finger and the thumb on a bar, or between a pen and the hand.
      if (isHeldElsewhere && type !== 'touchend') event.stopImmediatePropagation()
      // The browser doesn't scroll the pages while a thumb rests on a bar.
      const [one, other = isHeldElsewhere && !isToolInHand() ? one : undefined] = touches
      const middle =
        one && other ? { x: (one.clientX + other.clientX) / 2, y: (one.clientY + other.clientY) / 2 } : null
      // A move that can't be cancelled is one that the browser scrolls by itself.
      if (type === 'touchmove' && cancelable && middle && lastMiddle) {
        element!.querySelector('[data-pages]')?.scrollBy(lastMiddle.x - middle.x, lastMiddle.y - middle.y)
        // Otherwise the browser claims the rest of the gesture, even where it finds nothing to scroll.
        event.preventDefault()
      }
      lastMiddle = middle
    }

    for (const type of ['touchstart', 'touchmove', 'touchend'] as const) {
      element.addEventListener(type, followTwoFingers, { ...options, passive: false })
    }
    element.addEventListener('wheel', onWheel, { ...options, passive: false })
    for (const type of ['pointerdown', 'pointermove', 'pointerup', 'pointercancel'] as const) {
      element.addEventListener(type, keepHandOut, options)
    }
    element.addEventListener('pointerdown', onPress, options)
    thinScrollEvents(element, listening.signal)
    return () => listening.abort()
  }, [stage, pdf, pages, zoom])
}
