import { createEmitter } from '@/core/emitter'

/** A whole movement of the on-screen keyboard, as the Android shell announces it. */
export interface KeyboardAnimation {
  /** Inset in px. */
  from: number
  to: number
  /** In ms. */
  duration: number
  /** Fractions of the way, sampled evenly over the duration. */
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

/** Joins a burst of reports into one movement. */
const settleDelay = 120

const surfaces: KeyboardSurface[] = []
const dismissals = createEmitter()
let active: KeyboardSurface | undefined
let inset = 0
let isMoving = false
let settleTimer: ReturnType<typeof setTimeout> | undefined
let tellPage: (inset: number) => void = () => {}

/** The page's own listener; it hears the inset whenever no surface moves with the keyboard. */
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

/** Called each time the keyboard has settled closed. */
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
  else settleTimer = setTimeout(settle, settleDelay)
}

/** Announces a movement. The Android shell calls it as `__setKeyboardAnimation`. */
export function setKeyboardAnimation(animation: KeyboardAnimation) {
  if (animation.to === inset && !isMoving) return
  beginMovement()
  active?.animate?.(animation)
  clearTimeout(settleTimer)
  settleTimer = setTimeout(settle, animation.duration + settleDelay)
}
