import { useLayoutEffect, useRef } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useReducedMotion } from '@/ui/env/signals'
import { useOccasionState } from '../useOccasionState'
import { OccasionCardView } from './OccasionCardView'

/** Draws nothing unless an occasion is announced or open. */
export function OccasionHomeCard({ onOpen }: { onOpen: () => void }) {
  const { occasion, claimed, locked, now } = useOccasionState(true)
  const box = useUnfoldOnArrival(occasion !== null)
  function open() {
    trackEvent('occasion_card_tap')
    onOpen()
  }
  if (!occasion) return null
  return (
    <div ref={box}>
      <OccasionCardView occasion={occasion} claimed={claimed} locked={locked} now={now} onOpen={open} />
    </div>
  )
}

/**
 * No room can be kept for an occasion that the device hasn't heard of yet. Its card makes that room gradually, so that
 * the rest of home doesn't jump from under the student's finger.
 */
function useUnfoldOnArrival(isShown: boolean) {
  const box = useRef<HTMLDivElement>(null)
  const wasShown = useRef(isShown)
  const isStill = useReducedMotion()
  useLayoutEffect(() => {
    if (box.current && !wasShown.current && !isStill) unfold(box.current)
    wasShown.current = isShown
  }, [isShown, isStill])
  return box
}

function unfold(card: HTMLElement) {
  const gap = Number.parseFloat(getComputedStyle(card.parentElement!).rowGap) || 0
  card.animate(
    {
      marginBottom: [`${-card.offsetHeight - gap}px`, '0px'],
      clipPath: [`inset(${-gap}px ${-gap}px 100%)`, `inset(${-gap}px)`],
      opacity: [0, 1],
    },
    { duration: 480, easing: 'ease-in-out' },
  )
}
