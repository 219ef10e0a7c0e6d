import { type RefObject, useLayoutEffect, useState } from 'react'
import { useReducedMotion } from '@/ui/env/signals'
import { afterTwoFrames } from '@/ui/sheet/afterTwoFrames'

/**
 * `parked` is closed and invisible, but still laid out. `skipped` is closed and left out of the layout too, which keeps
 * its scroll positions and costs nothing.
 */
type SheetPhase = 'parked' | 'skipped' | 'opening' | 'open' | 'leaving'

const openingLimitMs = 570
const closingLimitMs = 420
/** An opening that has just begun is played backwards instead of being followed by a closing. */
const reversibleMs = 340

export const isShut = (phase: SheetPhase) => phase === 'parked' || phase === 'skipped'

/**
 * Follows the sheet's animations, which the style sheet plays by the phase. The frame's animation ends a phase, and a
 * time limit does where no animation reports its end.
 */
export function useSheetPhase(
  open: boolean,
  frame: RefObject<HTMLElement | null>,
  scrim: RefObject<HTMLElement | null>,
): SheetPhase {
  const isStill = useReducedMotion()
  const [phase, setPhase] = useState<SheetPhase>(open ? 'opening' : 'parked')
  if (open && (isShut(phase) || phase === 'leaving')) setPhase('opening')
  if (!open && (phase === 'opening' || phase === 'open')) setPhase('leaving')

  useLayoutEffect(() => {
    if (phase === 'parked') return afterTwoFrames(() => setPhase('skipped'))
    if (phase !== 'opening' && phase !== 'leaving') return
    const isLeaving = phase === 'leaving'
    const parts = [scrim.current, frame.current]
    const undo = isStill ? parts.map(part => fade(part, isLeaving)) : isLeaving ? parts.map(leave) : []
    const cancel = isLeaving
      ? whenStill(frame.current, closingLimitMs, () => setPhase('skipped'))
      : whenStill(frame.current, openingLimitMs, () => setPhase('open'))
    return () => {
      cancel()
      for (const restore of undo) restore()
    }
  }, [phase, frame, scrim, isStill])
  return phase
}

/** Takes the place of the movements where the student prefers reduced motion. */
function fade(element: HTMLElement | null, isLeaving: boolean) {
  const animation = element?.animate?.({ opacity: isLeaving ? [1, 0] : [0, 1] }, { duration: 200, fill: 'both' })
  return () => animation?.cancel()
}

const animationOf = (element: HTMLElement | null) => element?.getAnimations?.()[0]

/** Returns a function that takes the closing back, for a sheet that opens again meanwhile. */
function leave(element: HTMLElement | null) {
  const animation = animationOf(element)
  const playedMs = Number(animation?.currentTime)
  // After a finished opening, the phase itself has just started that animation anew, and nothing of it has played.
  if (animation?.playState === 'running' && playedMs > 0 && playedMs < reversibleMs) {
    animation.reverse()
    return () => animation.reverse()
  }
  element?.toggleAttribute('data-closing', true)
  return () => void element?.removeAttribute('data-closing')
}

function whenStill(element: HTMLElement | null, limitMs: number, run: () => void) {
  let isCancelled = false
  const finish = () => {
    clearTimeout(timer)
    if (!isCancelled) run()
    isCancelled = true
  }
  const timer = setTimeout(finish, limitMs)
  // The promise is rejected when the animation is removed. The time limit then ends the phase.
  animationOf(element)?.finished.then(finish, () => {})
  return () => {
    isCancelled = true
    clearTimeout(timer)
  }
}
