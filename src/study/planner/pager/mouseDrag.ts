import { clamp } from '@/core/clamp'
import { isRightToLeft } from './slides'

const slop = 10
const fields = 'input, textarea, select, [contenteditable], [role=slider]'

interface DragListeners {
  onLock: () => void
  /** The step is 1 for the next slide, -1 for the previous one, and 0 to spring back. */
  onRelease: (step: number) => void
}

function stepOf(strip: HTMLElement, distance: number) {
  if (Math.abs(distance) < clamp(0.16 * strip.clientWidth, 44, 88)) return 0
  return Math.sign(isRightToLeft(strip) ? distance : -distance)
}

/** Lets a mouse drag the strip, as a finger does by itself. The listeners are removed when `signal` aborts. */
export function watchMouseDrag(strip: HTMLElement, { onLock, onRelease }: DragListeners, signal: AbortSignal) {
  let drag: { x: number; y: number; scrollLeft: number; isLocked: boolean } | null = null
  let swallowsClick = false

  function start(event: PointerEvent) {
    swallowsClick = false
    if (event.pointerType !== 'mouse' || event.button !== 0 || (event.target as Element).closest(fields)) return
    drag = { x: event.clientX, y: event.clientY, scrollLeft: strip.scrollLeft, isLocked: false }
  }

  function move(event: PointerEvent) {
    if (!drag) return
    if (!drag.isLocked) {
      const [across, down] = [Math.abs(event.clientX - drag.x), Math.abs(event.clientY - drag.y)]
      if (Math.max(across, down) < slop) return
      if (down >= across) return end(0)
      if (across < 1.25 * down) return
      drag.isLocked = true
      strip.setPointerCapture(event.pointerId)
      getSelection()?.removeAllRanges()
      onLock()
    }
    strip.scrollLeft = drag.scrollLeft - (event.clientX - drag.x)
  }

  function end(step: number) {
    const wasLocked = drag?.isLocked
    drag = null
    if (!wasLocked) return
    swallowsClick = true
    onRelease(step)
  }

  function swallowClick(event: MouseEvent) {
    // A click that comes from the keyboard has a detail of 0.
    if (!swallowsClick || event.detail === 0) return
    swallowsClick = false
    event.preventDefault()
    event.stopPropagation()
  }

  strip.addEventListener('pointerdown', start, { signal })
  strip.addEventListener('pointermove', move, { signal })
  strip.addEventListener('pointerup', event => drag && end(stepOf(strip, event.clientX - drag.x)), { signal })
  strip.addEventListener('pointercancel', () => end(0), { signal })
  strip.addEventListener('lostpointercapture', () => end(0), { signal })
  strip.addEventListener('pointerleave', () => drag?.isLocked || end(0), { signal })
  strip.addEventListener('dragstart', event => drag && event.preventDefault(), { signal })
  strip.addEventListener('click', swallowClick, { signal, capture: true })
}
