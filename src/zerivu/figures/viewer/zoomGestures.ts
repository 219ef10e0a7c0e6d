import {
  boundTransform,
  isZoomed,
  type Size,
  type Spot,
  unzoomed,
  type ZoomTransform,
  zoomAbout,
} from './zoomTransform'

export interface ZoomOptions {
  /** The size of the picture at scale 1. */
  content: Size
  reduceMotion: boolean
  onDismiss: () => void
  /** Is told how far a drag has come towards closing the viewer, from 0 to 1. */
  onDismissProgress: (progress: number) => void
  /** Shows the next figure (1) or the previous one (-1). Absent if there is only one. */
  onSwipe?: (direction: 1 | -1) => void
  canSwipe: (direction: 1 | -1) => boolean
}

interface Pan {
  kind: 'pan'
  start: ZoomTransform
  from: Spot
  /** False while the finger has hardly moved: then it is a tap. */
  moved: boolean
  axis: 'across' | 'down' | null
  /** In px per ms. */
  speed: Spot
  last: Spot & { at: number }
}

interface Pinch {
  kind: 'pinch'
  start: ZoomTransform
  middle: Spot
  distance: number
}

const tapSlop = 8
const doubleTap = { ms: 300, px: 28, scale: 2.5 }
const swipePx = 64
const dismissPx = 110
const dismissFadePx = 220
/** The share of a swipe's way that the figure follows if there is no further figure on that side. */
const resistance = 0.3

const settleMs = 220
const glideMs = 600
const easing = 'cubic-bezier(0.2, 0.8, 0.2, 1)'
/** The curve begins four times as fast as an even movement would be. */
const easingSpeed = 4
/** A finger that rested for so long before it was lifted throws nothing. */
const restMs = 60

const minus = (a: Spot, b: Spot): Spot => ({ x: a.x - b.x, y: a.y - b.y })
const lengthOf = ({ x, y }: Spot) => Math.hypot(x, y)

/** Returns where a movement across leads. The list runs from right to left, so the next figure lies on the left. */
const directionOf = (across: number, least: number) => (across >= least ? 1 : across <= -least ? -1 : 0)

/**
 * Moves the layer with the picture as the fingers on the stage want it: pinch, double tap, pan, and while the picture
 * isn't zoomed a swipe to another figure or a drag that closes. Everything is written straight to the layer's style, so
 * that no movement of a finger renders the screen.
 */
export function createZoomGestures(
  stage: HTMLElement,
  layer: HTMLElement,
  options: () => ZoomOptions,
  onZoomed: (isZoomed: boolean) => void,
) {
  const pointers = new Map<number, Spot>()
  const listeners = new AbortController()
  let current = unzoomed
  let gesture: Pan | Pinch | null = null
  let lastTap: (Spot & { at: number }) | null = null
  let isGliding = false
  let resting: ReturnType<typeof setTimeout> | undefined

  function spotOf({ clientX, clientY }: MouseEvent): Spot {
    const { left, top, width, height } = stage.getBoundingClientRect()
    return { x: clientX - left - width / 2, y: clientY - top - height / 2 }
  }

  const bound = (transform: ZoomTransform, from?: Spot) =>
    boundTransform(transform, options().content, stage.getBoundingClientRect(), from)

  /** Moves the picture at once, or within so many milliseconds. */
  function apply(transform: ZoomTransform, ms = 0) {
    if (isZoomed(transform) !== isZoomed(current)) onZoomed(isZoomed(transform))
    current = transform
    isGliding = false
    const { scale, x, y } = transform
    layer.style.transition = ms && !options().reduceMotion ? `transform ${ms}ms ${easing}` : 'none'
    layer.style.transform = `translate(${x}px, ${y}px) scale(${scale})`
  }

  const settle = () => apply(bound(current), settleMs)
  const reset = () => apply(unzoomed, settleMs)
  const zoomBy = (factor: number) => apply(bound(zoomAbout(current, { x: 0, y: 0 }, current.scale * factor)), settleMs)

  /** Lets a thrown picture run out, beginning as fast as the finger was. */
  function glide({ x, y }: Spot) {
    const way = glideMs / easingSpeed
    apply(bound({ ...current, x: current.x + x * way, y: current.y + y * way }), glideMs)
    isGliding = true
  }

  /** A touch stops a thrown picture where it is seen. */
  function catchGlide() {
    const { a: scale, e: x, f: y } = new DOMMatrix(getComputedStyle(layer).transform)
    apply({ scale, x, y })
  }

  /** Begins anew with the fingers that are down, wherever the picture is by now. */
  function begin(at: number, moved: boolean) {
    const [first, second] = [...pointers.values()]
    if (first && second) {
      gesture = { kind: 'pinch', start: current, middle: middleOf(first, second), distance: distanceOf(first, second) }
      options().onDismissProgress(0)
    } else if (first) {
      const still = { x: 0, y: 0 }
      gesture = { kind: 'pan', start: current, from: first, moved, axis: null, speed: still, last: { ...first, at } }
    }
  }

  function press(event: PointerEvent) {
    const isOtherButton = event.pointerType === 'mouse' && event.button !== 0
    if (isOtherButton || (event.target as Element).closest('button')) return
    try {
      stage.setPointerCapture(event.pointerId)
    } catch {
      // The pointer is already gone. Its release follows.
    }
    if (isGliding) catchGlide()
    pointers.set(event.pointerId, spotOf(event))
    clearTimeout(resting)
    layer.style.willChange = 'transform'
    begin(event.timeStamp, false)
  }

  function move(event: PointerEvent) {
    if (!pointers.has(event.pointerId)) return
    pointers.set(event.pointerId, spotOf(event))
    const [first, second] = [...pointers.values()]
    if (gesture?.kind === 'pan') pan(gesture, first!, event.timeStamp)
    else if (gesture && second) pinch(gesture, first!, second)
  }

  function pinch({ start, middle, distance }: Pinch, first: Spot, second: Spot) {
    const zoomed = zoomAbout(start, middle, (start.scale * distanceOf(first, second)) / distance)
    const moved = minus(middleOf(first, second), middle)
    apply({ ...zoomed, x: zoomed.x + moved.x, y: zoomed.y + moved.y })
  }

  function pan(gesture: Pan, spot: Spot, at: number) {
    const { start, from, last } = gesture
    const { onSwipe, canSwipe, onDismissProgress } = options()
    const way = minus(spot, from)
    const elapsedMs = at - last.at
    if (elapsedMs > 0) {
      const { x, y } = minus(spot, last)
      // Single events are uneven.
      const even = (before: number, now: number) => 0.3 * before + 0.7 * (now / elapsedMs)
      gesture.speed = { x: even(gesture.speed.x, x), y: even(gesture.speed.y, y) }
      gesture.last = { ...spot, at }
    }
    if (!gesture.moved) {
      if (lengthOf(way) < tapSlop) return
      gesture.moved = true
      gesture.axis = onSwipe && Math.abs(way.x) > Math.abs(way.y) ? 'across' : 'down'
    }
    if (isZoomed(start)) {
      apply(bound({ ...start, x: start.x + way.x, y: start.y + way.y }, start))
    } else if (gesture.axis === 'across') {
      const direction = directionOf(way.x, 1)
      const isFree = direction !== 0 && canSwipe(direction)
      apply({ ...start, x: start.x + way.x * (isFree ? 1 : resistance) })
    } else {
      apply({ ...start, y: start.y + way.y })
      onDismissProgress(Math.min(1, Math.abs(way.y) / dismissFadePx))
    }
  }

  function release(event: PointerEvent) {
    if (!pointers.delete(event.pointerId)) return
    // A finger that stays after a pinch goes on moving the picture.
    if (pointers.size) return begin(event.timeStamp, true)
    resting = setTimeout(() => {
      layer.style.willChange = ''
    }, settleMs + 40)
    const ended = gesture
    gesture = null
    if (ended?.kind === 'pan') endPan(ended, event)
    else settle()
  }

  function endPan({ start, from, moved, axis, speed, last }: Pan, event: PointerEvent) {
    const { onDismiss, onDismissProgress, onSwipe, canSwipe } = options()
    const isLifted = event.type === 'pointerup'
    const spot = spotOf(event)
    const way = minus(spot, from)
    if (!moved) {
      if (isLifted) tap(spot, event.timeStamp)
    } else if (isZoomed(start)) {
      const isThrown = isLifted && event.timeStamp - last.at < restMs && !options().reduceMotion
      if (isThrown && lengthOf(speed) > 0.1) glide(speed)
      else settle()
    } else if (axis === 'across') {
      const direction = directionOf(way.x, swipePx)
      if (isLifted && direction !== 0 && canSwipe(direction)) onSwipe?.(direction)
      else reset()
    } else if (isLifted && Math.abs(way.y) > dismissPx) {
      onDismiss()
    } else {
      onDismissProgress(0)
      reset()
    }
  }

  function tap(spot: Spot, at: number) {
    const isSecond = lastTap && at - lastTap.at <= doubleTap.ms && lengthOf(minus(spot, lastTap)) <= doubleTap.px
    lastTap = isSecond ? null : { ...spot, at }
    if (!isSecond) return
    if (isZoomed(current)) reset()
    else apply(bound(zoomAbout(current, spot, doubleTap.scale)), settleMs)
  }

  function turnWheel(event: WheelEvent) {
    event.preventDefault()
    // Trackpads report a pinch as a turn with Ctrl.
    const factor = Math.exp(-event.deltaY * (event.ctrlKey ? 0.01 : 0.0025))
    apply(bound(zoomAbout(current, spotOf(event), current.scale * factor)))
  }

  const { signal } = listeners
  stage.addEventListener('pointerdown', press, { signal })
  stage.addEventListener('pointermove', move, { signal })
  stage.addEventListener('pointerup', release, { signal })
  stage.addEventListener('pointercancel', release, { signal })
  stage.addEventListener('wheel', turnWheel, { signal, passive: false })

  return {
    reset,
    zoomBy,
    end() {
      listeners.abort()
      clearTimeout(resting)
    },
  }
}

const distanceOf = (a: Spot, b: Spot) => Math.max(1, lengthOf(minus(a, b)))
const middleOf = (a: Spot, b: Spot): Spot => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 })
