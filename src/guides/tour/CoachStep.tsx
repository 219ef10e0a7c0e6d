import { type CSSProperties, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { tourGift } from '../guideRecords'
import {
  type CoachNarration,
  playCoachVoice,
  preloadCoachVoice,
  stopCoachVoice,
  useCoachVoice,
} from '../voice/coachVoice'
import { CoachCard } from './CoachCard'
import { CoachHand } from './CoachHand'
import type { CoachLabels } from './coachLabels'
import css from './coachOverlay.module.css'
import { coachCardWidth, type Hole, placeCoachCard, type View } from './coachPlace'
import { scrollToTarget } from './scrollToTarget'
import { isDoStep } from './stepTime'
import { type ActiveTour, markTourStepShown, nextTourStep } from './tourEngine'
import { useStepTimer } from './useStepTimer'

interface CoachStepProps {
  run: ActiveTour
  /** The element that the step points at, and the spotlight's hole around it. */
  target: HTMLElement | null
  hole: Hole | null
  view: View
  /** True if the page jumps to the target instead of gliding. */
  isStill: boolean
  labels: CoachLabels
  /** Returns the narration of the step at that index in this run. */
  narrationAt: (index: number) => CoachNarration | null
  onNext: () => void
  onBack: () => void
  onSkip: () => void
}

const outOfViewMs = 1500

/**
 * Shows a step's card, plays its narration and advances the tour. It is mounted once the step's target has been found,
 * or at once if the step has none.
 */
export function CoachStep(props: CoachStepProps) {
  const { run, target, hole, view, isStill, labels, narrationAt, onNext, onBack, onSkip } = props
  const { tour, steps, index, mode } = run
  const step = steps[index]!
  const isDo = isDoStep(step)
  const narration = narrationAt(index)
  // The step doesn't advance automatically while a keyboard or screen reader user is on one of the card's buttons.
  const [isExplored, setExplored] = useState(false)
  const autoMs = useStepTimer(step, isExplored, narration, onNext)
  const next = useEffectEvent(onNext)

  const card = useRef<HTMLDivElement>(null)
  const [height, setHeight] = useState(0)
  useLayoutEffect(() => {
    const measure = () => setHeight(card.current?.offsetHeight ?? 0)
    measure()
    const sizes = new ResizeObserver(measure)
    sizes.observe(card.current!)
    return () => sizes.disconnect()
  }, [])
  const width = coachCardWidth(view)
  const isMeasured = height > 0
  const bringIntoView = useEffectEvent((element: HTMLElement) =>
    scrollToTarget(element, { width, height }, view, step, isStill),
  )
  useLayoutEffect(() => {
    if (target && isMeasured) bringIntoView(target)
  }, [target, isMeasured])

  useEffect(() => {
    markTourStepShown(index)
    card.current?.focus({ preventScroll: true })
  }, [index])

  // The timeout lets the target handle the tap as usual before the tour advances.
  useEffect(() => {
    if (!target || step.advance !== 'tap') return
    const goOn = () => setTimeout(() => nextTourStep('do'))
    target.addEventListener('click', goOn, { capture: true, once: true })
    return () => target.removeEventListener('click', goOn, { capture: true })
  }, [target, step.advance])

  const isOutOfView = hole !== null && hole.height === 0
  useEffect(() => {
    if (!isDo || !isOutOfView) return
    const timer = setTimeout(() => next(), outOfViewMs)
    return () => clearTimeout(timer)
  }, [isDo, isOutOfView])

  const src = narration?.src
  const nextSrc = narrationAt(index + 1)?.src
  useEffect(() => {
    if (nextSrc) preloadCoachVoice(nextSrc)
    if (!src) return
    const begin = () => {
      const voice = useCoachVoice.getState()
      if (voice.src !== src || (voice.status !== 'playing' && voice.status !== 'loading')) playCoachVoice(src)
    }
    const timer = setTimeout(begin, index === 0 ? 420 : 220)
    return () => {
      clearTimeout(timer)
      stopCoachVoice()
    }
  }, [src, nextSrc, index])

  const isEdge = index === 0 || index === steps.length - 1
  const place = placeCoachCard(hole, { width, height }, view, step.side)
  return (
    <>
      {hole && !isDo && (
        <button type="button" aria-hidden tabIndex={-1} className={css.block} style={boxOf(hole)} onClick={onNext} />
      )}
      {hole && isDo && !isOutOfView && (
        <span className={css.hand} style={{ left: hole.x + hole.width / 2, top: hole.y + hole.height / 2 }}>
          <CoachHand size={40} halo />
        </span>
      )}
      <div
        className={css.card}
        style={
          {
            transform: `translate(${place.x}px, ${place.y}px)`,
            opacity: height ? 1 : 0,
            '--coach-room': `${view.height - view.insetTop - view.insetBottom - 32}px`,
          } as CSSProperties
        }
      >
        <CoachCard
          ref={card}
          step={step}
          tourTitle={tour.title}
          index={index}
          total={steps.length}
          fresh={mode === 'new'}
          labels={labels}
          side={place.side}
          arrow={place.arrow}
          width={width}
          voice={narration}
          autoMs={autoMs}
          gift={step.reward ?? (isEdge ? tourGift(tour) : null)}
          onFocus={({ target }) => setExplored(target.matches('button:focus-visible'))}
          onNext={onNext}
          onBack={onBack}
          onSkip={onSkip}
        />
      </div>
    </>
  )
}

const boxOf = ({ x, y, width, height }: Hole) => ({ left: x, top: y, width, height })
