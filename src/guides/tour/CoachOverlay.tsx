import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { registerDrawerHistory } from '@/core/history/drawerHistory'
import { useLowEffects, useReducedMotion } from '@/ui/env/signals'
import { holdScreenCover } from '@/ui/sheet/screenCover'
import type { CoachNarration } from '../voice/coachVoice'
import { CoachStep } from './CoachStep'
import { type CoachLabels, coachLabels } from './coachLabels'
import css from './coachOverlay.module.css'
import { holeAround } from './coachPlace'
import { Spotlight } from './Spotlight'
import { isDoStep, searchMs } from './stepTime'
import { type ActiveTour, endTour, nextTourStep, previousTourStep, skipTourStep, useActiveTour } from './tourEngine'
import { useCoachKeys } from './useCoachKeys'
import { useCoachTarget } from './useCoachTarget'
import { useView } from './useView'

interface CoachOverlayProps {
  labels?: Partial<CoachLabels>
  zIndex?: number
  /** Where the overlay is drawn. */
  container?: Element
  /** Turns a narration's `src` into a URL that can be played. */
  resolveAudio: (src: string) => string
}

/** Shows the running tour over whatever screen is open. */
export function CoachOverlay({ labels, zIndex = 400, container = document.body, resolveAudio }: CoachOverlayProps) {
  const run = useActiveTour()
  if (!run) return null
  const texts = { ...coachLabels, ...labels }
  return createPortal(
    <CoachLayer key={run.key} run={run} labels={texts} zIndex={zIndex} resolveAudio={resolveAudio} />,
    container,
  )
}

type CoachLayerProps = { run: ActiveTour; labels: CoachLabels } & Required<
  Pick<CoachOverlayProps, 'zIndex' | 'resolveAudio'>
>

const leave = () => endTour('skipped')

function CoachLayer({ run, labels, zIndex, resolveAudio }: CoachLayerProps) {
  const { steps, index, via, key } = run
  const step = steps[index]!
  const stepKey = `${key}:${index}`
  const isStill = useReducedMotion()
  const hasLowEffects = useLowEffects()
  const root = useRef<HTMLDivElement>(null)
  const view = useView(root)
  const waitMs = searchMs(step, via)
  const waitedMs = useRef(0)
  const target = useCoachTarget({ stepKey, target: step.target, waitMs, waitedMs })
  const hole = target.state === 'found' ? holeAround(target.rect, target.radius, view, step) : null
  const isReady = target.state === 'found' || target.state === 'none'

  // The screen isn't dimmed until the first step is ready to be shown.
  const [hasBegun, setHasBegun] = useState(false)
  if (isReady && !hasBegun) setHasBegun(true)

  /** 1 when the student is going forward, -1 when going back. Missing targets are skipped in this direction. */
  const direction = useRef(1)
  const goOn = () => {
    direction.current = 1
    nextTourStep()
  }
  const goBack = () => {
    direction.current = -1
    previousTourStep()
  }

  const isMissing = target.state === 'missing'
  const skip = useEffectEvent(() => {
    waitedMs.current = Math.max(waitedMs.current, waitMs)
    // There is nothing before the first step, so skipping turns forward and continues that way.
    if (index === 0) direction.current = 1
    skipTourStep(direction.current)
  })
  useEffect(() => {
    if (isReady) waitedMs.current = 0
    if (isMissing) skip()
  }, [isReady, isMissing, index])

  // This registers again on every step to stay on top, so that Back ends the tour before it closes a sheet that the
  // step has opened.
  useEffect(() => (hasBegun ? registerDrawerHistory(leave) : undefined), [hasBegun, isReady, stepKey])
  useEffect(() => (hasBegun ? holdScreenCover() : undefined), [hasBegun])
  useCoachKeys(root, hasBegun, {
    onNext: goOn,
    onBack: goBack,
    onLeave: leave,
    target: isDoStep(step) && target.state === 'found' ? target.element : null,
  })

  const narrationAt = (at: number): CoachNarration | null => {
    const { voice, audio } = steps[at] ?? {}
    const src = audio && resolveAudio(audio.src)
    return voice && src ? { text: voice, audio, src } : null
  }

  return (
    // An open sheet hides everything else from screen readers, except elements with `aria-live`.
    <div ref={root} data-coach-layer aria-live="off" className={css.layer} style={{ zIndex }}>
      {hasBegun && (
        <Spotlight
          hole={hole}
          isHeld={isMissing}
          stepKey={stepKey}
          view={view}
          canSlide={!isStill && !hasLowEffects}
          isDo={isDoStep(step)}
        />
      )}
      {hasBegun && target.state === 'searching' && <span key={stepKey} className={css.spinner} />}
      {isReady && (
        <CoachStep
          key={stepKey}
          run={run}
          target={target.state === 'found' ? target.element : null}
          hole={hole}
          view={view}
          isStill={isStill}
          labels={labels}
          narrationAt={narrationAt}
          onNext={goOn}
          onBack={goBack}
          onSkip={leave}
        />
      )}
    </div>
  )
}
