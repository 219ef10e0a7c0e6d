import { type RefObject, useLayoutEffect } from 'react'
import { useReducedMotion, useRestHeld } from '@/ui/env/signals'
import { onEachSecond } from './secondTicks'

// A round takes a long time, and painting the page is what costs the phone most. So everything that moves with a
// running timer is animated by the compositor, without painting. The script only keeps the animations in time.

/** A repeating animation that completes a repetition at the very moment at which the timer ends. */
export interface ClockMotion {
  /** Only transform and opacity. Any other property would make the browser paint every frame. */
  keyframes: Keyframe[]
  /** The length of one repetition. */
  seconds: number
  /** How long the animation goes on after the timer's end, in ms. */
  settlesInMs?: number
  /**
   * Returns the pose in that second of a repetition, for devices on which it moves in steps. Without it, the element
   * then doesn't move.
   */
  standAt?: (second: number) => Keyframe
}

/** In ms. A smaller deviation can't be seen and isn't corrected. */
const toleranceMs = 60

/** Moves the element until the timer ends. Returns a function that stops it earlier. */
export function moveWithClock(element: Element, { keyframes, seconds, settlesInMs = 0 }: ClockMotion, endsAt: number) {
  if (!element.animate) return () => {}
  const durationMs = 1000 * seconds
  const lengthMs = durationMs * (Math.ceil(Math.max(0, endsAt - Date.now()) / durationMs) + 1)
  const animation = element.animate(keyframes, {
    duration: durationMs,
    iterations: (lengthMs + settlesInMs) / durationMs,
    fill: 'both',
  })

  // An animation's clock stops while the phone sleeps.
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

/** Returns the same animation in one step per second, so that nothing has to be drawn in between. */
function inSteps({ seconds, standAt }: ClockMotion): ClockMotion | undefined {
  if (!standAt) return
  const step = (second: number) => ({ ...standAt(second % seconds), easing: 'step-end' })
  return { keyframes: Array.from({ length: seconds + 1 }, (_, second) => step(second)), seconds }
}

/** Without `endsAt` the element isn't animated. */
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

/** False if the student prefers reduced motion, and while decoration rests on a weak device. */
function useMayFlow() {
  const isStill = useReducedMotion()
  const isResting = useRestHeld()
  return !isStill && !isResting
}
