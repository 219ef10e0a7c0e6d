import { type RefObject, useEffect } from 'react'
import type { OpenPdf } from '../openPdf'
import type { PageNavigator } from './pageNavigator'
import type { PageZoom } from './pageZoom'
import { thinScrollEvents } from './thinScrollEvents'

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

    function onPress({ pointerId, pointerType, isPrimary, target }: PointerEvent) {
      pages.release()
      if (isPrimary) {
        fingers.clear()
        pdf.all.modes.resume()
      }
      if (pointerType !== 'touch') return
      if (!isPrimary) {
        // The first finger has begun a stroke, a shape or a selection by now, which is called off.
        for (const [pointerId, pressed] of [...fingers]) {
          pressed?.dispatchEvent(new PointerEvent('pointercancel', { bubbles: true, pointerId }))
        }
        pdf.selection.clear()
        pdf.all.modes.pause()
      }
      fingers.set(pointerId, target)
    }

    let lastMiddle: { x: number; y: number } | null = null
    function followTwoFingers({ type, touches, cancelable }: TouchEvent) {
      const [one, other] = touches
      const middle =
        one && other ? { x: (one.clientX + other.clientX) / 2, y: (one.clientY + other.clientY) / 2 } : null
      // A move that can't be cancelled is one that the browser scrolls by itself.
      if (type === 'touchmove' && cancelable && middle && lastMiddle) {
        element!.querySelector('[data-pages]')?.scrollBy(lastMiddle.x - middle.x, lastMiddle.y - middle.y)
      }
      lastMiddle = middle
    }

    for (const type of ['touchstart', 'touchmove', 'touchend'] as const) {
      element.addEventListener(type, followTwoFingers, { ...options, passive: false })
    }
    element.addEventListener('wheel', onWheel, { ...options, passive: false })
    element.addEventListener('pointerdown', onPress, options)
    thinScrollEvents(element, listening.signal)
    return () => listening.abort()
  }, [stage, pdf, pages, zoom])
}
