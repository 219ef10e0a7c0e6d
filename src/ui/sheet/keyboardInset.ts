import { createEmitter } from '@/core/emitter'

/** A whole movement of the on-screen keyboard, as the Android shell announces it. */
export interface KeyboardAnimation {
  /** The inset at the start, in px. */
  from: number
  to: number
  /** The length of the animation, in ms. */
  duration: number
  /** The animation's progress from 0 to 1, sampled evenly over its duration. */
  progress: number[]
  /** Wall-clock time in ms. */
  startedAt: number
}

/** A part of the screen that moves itself with the keyboard while it holds the focus. */
export interface KeyboardSurface {
  root: () => Element | null | undefined
  start: () => void
  frame: (inset: number) => void
  animate?: (animation: KeyboardAnimation) => void
  settle: (inset: number) => void
}

/** Reports that follow each other within this time count as one movement of the keyboard. */
const settleDelayMs = 120

const surfaces: KeyboardSurface[] = []
const dismissals = createEmitter()
let active: KeyboardSurface | undefined
let inset = 0
let isMoving = false
let settleTimer: ReturnType<typeof setTimeout> | undefined
let tellPage: (inset: number) => void = () => {}

/** Sets the page's listener, which receives the inset whenever no surface is following the keyboard itself. */
export function setKeyboardInsetListener(listener: (inset: number) => void) {
  tellPage = listener
}

export const getKeyboardInset = () => inset

export function registerKeyboardSurface(surface: KeyboardSurface) {
  surfaces.push(surface)
  return () => {
    surfaces.splice(surfaces.indexOf(surface), 1)
    if (active !== surface) return
    active = undefined
    tellPage(inset)
  }
}

/** Subscribes a listener that is called each time the keyboard has finished closing. */
export const onKeyboardDismissed = dismissals.subscribe

function beginMovement() {
  if (isMoving) return
  isMoving = true
  if (inset === 0) active = surfaces.findLast(surface => surface.root()?.contains(document.activeElement))
  active?.start()
}

function settle() {
  isMoving = false
  active?.settle(inset)
  if (inset > 0) return
  active = undefined
  dismissals.emit()
}

/** Reports an inset. The Android shell calls it as `__setKeyboardInset`. */
export function setKeyboardInset(px: number, immediate = false) {
  const next = Math.max(0, px)
  if (next !== inset) {
    beginMovement()
    inset = next
    if (active) active.frame(inset)
    else tellPage(inset)
  }
  clearTimeout(settleTimer)
  if (!isMoving) return
  if (immediate) settle()
  else settleTimer = setTimeout(settle, settleDelayMs)
}

/** Announces a movement. The Android shell calls it as `__setKeyboardAnimation`. */
export function setKeyboardAnimation(animation: KeyboardAnimation) {
  if (animation.to === inset && !isMoving) return
  beginMovement()
  active?.animate?.(animation)
  clearTimeout(settleTimer)
  settleTimer = setTimeout(settle, animation.duration + settleDelayMs)
}
