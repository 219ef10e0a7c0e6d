import { type RefObject, useLayoutEffect } from 'react'
import { useAmbientRest, useReducedMotion } from '@/ui/env/signals'
import { onEachSecond } from './secondTicks'

// A round lasts for long, and drawing the page is what costs the phone most. So what moves with a running timer is left
// to the compositor, which needs no drawing; the script only sees to it that it keeps time.

/** A movement that repeats, and comes round at the very moment at which the timer ends. */
export interface ClockMotion {
  /** Of transform and opacity alone: anything else has the page drawn at every frame. */
  keyframes: Keyframe[]
  /** Of one round of it. */
  seconds: number
  /** How long after the timer's end it still moves, in ms. */
  settlesInMs?: number
  /** How it stands in that second of its round while nothing flows. Without it, it then stays as it is drawn. */
  standAt?: (second: number) => Keyframe
}

/** In ms; less than this is not seen, and not worth a jump. */
const toleranceMs = 60

/** Moves the element up to the timer's end. Gives the function that ends it. */
export function moveWithClock(element: Element, { keyframes, seconds, settlesInMs = 0 }: ClockMotion, endsAt: number) {
  if (!element.animate) return () => {}
  const durationMs = 1000 * seconds
  const lengthMs = durationMs * (Math.ceil(Math.max(0, endsAt - Date.now()) / durationMs) + 1)
  const animation = element.animate(keyframes, {
    duration: durationMs,
    iterations: (lengthMs + settlesInMs) / durationMs,
    fill: 'both',
  })

  // The time of animations stands still while the phone sleeps.
  function keepTime() {
    const start = performance.now() - (lengthMs - (endsAt - Date.now()))
    if (animation.startTime === null || Math.abs(Number(animation.startTime) - start) > toleranceMs) {
      animation.startTime = start
    }
  }
  keepTime()
  const stop = onEachSecond(endsAt, false, keepTime)
  return () => {
    stop()
    animation.cancel()
  }
}

/** The same in one step a second, between which the screen has nothing to draw. */
function inSteps({ seconds, standAt }: ClockMotion): ClockMotion | undefined {
  if (!standAt) return
  const step = (second: number) => ({ ...standAt(second % seconds), easing: 'step-end' })
  return { keyframes: Array.from({ length: seconds + 1 }, (_, second) => step(second)), seconds }
}

/** Without an end the element stays as it is drawn. */
export function useClockMotion(
  element: RefObject<Element | null>,
  motion: ClockMotion,
  endsAt: number | null,
  flows = true,
) {
  const mayFlow = useMayFlow() && flows
  useLayoutEffect(() => {
    const shown = mayFlow ? motion : inSteps(motion)
    if (shown && endsAt !== null) return moveWithClock(element.current!, shown, endsAt)
  }, [element, motion, endsAt, mayFlow])
}

/** False where the student wants little movement, and while a weak device rests. */
export function useMayFlow() {
  const isStill = useReducedMotion()
  const isResting = useAmbientRest()
  return !isStill && !isResting
}
