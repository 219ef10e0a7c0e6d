import { type ReactNode, useEffect, useLayoutEffect, useRef } from 'react'
import { onHistoryMove } from '@/core/history/pageHistory'
import { usePath } from '@/core/history/router'
import { StepStageContext } from '@/ui/steps/StepStageContext'
import css from './stage.module.css'
import { captureStepGhost, findScrollArea, registerLiveLayer, takeStepCapture } from './stepGhost'

/** Longer than the slide itself. */
const longestSlideMs = 500

/** Wraps all onboarding steps and turns them like pages: see captureStepGhost. */
export function StepStage({ children }: { children: ReactNode }) {
  const path = usePath()
  const ghosts = useRef<HTMLDivElement>(null)
  const live = useRef<HTMLDivElement>(null)

  useLayoutEffect(() => registerLiveLayer(live.current!), [])
  useLayoutEffect(() => turnPage(live.current!, ghosts.current!), [path])
  useEffect(
    () =>
      onHistoryMove(() => {
        // During the browser's own event the old page is still mounted and can be captured. A step that opens another
        // one has captured itself already, and when only a sheet closes, no page leaves.
        if (window.event?.type === 'popstate' && location.pathname !== path) captureStepGhost(-1)
      }),
    [path],
  )

  return (
    <StepStageContext value={true}>
      <div className={css.stage} dir="rtl">
        <div ref={ghosts} />
        <div ref={live} className={css.layer} style={{ zIndex: 2 }} data-live="">
          <div className={css.backdrop} aria-hidden="true">
            <div className={`${css.glow} ${css.glowLime}`} data-glow="" />
            <div className={`${css.glow} ${css.glowEmber}`} data-glow="" />
            <div className={`${css.glow} ${css.glowTeal}`} data-glow="" />
          </div>
          <div className={css.scroll} data-scroll="">
            {children}
          </div>
        </div>
      </div>
    </StepStageContext>
  )
}

/**
 * Slides the captured page away from the new one, or the new one over it. Returns a function that ends the animation
 * early.
 */
function turnPage(live: HTMLElement, ghosts: HTMLElement) {
  findScrollArea(live)!.scrollTop = 0
  const capture = takeStepCapture()
  if (!capture) return
  const { direction, ghost, scrollTop } = capture
  const forward = direction === 1
  ghost.style.zIndex = forward ? '1' : '3'
  ghost.dataset.anim = forward ? 'slide-cover' : 'slide-out'
  live.dataset.anim = forward ? 'slide-in' : 'slide-uncover'
  ghosts.append(ghost)
  findScrollArea(ghost)!.scrollTop = scrollTop

  const end = () => {
    clearTimeout(timer)
    crossing.removeEventListener('animationend', endOfCrossing)
    ghost.remove()
    delete live.dataset.anim
  }
  const crossing = forward ? live : ghost
  const endOfCrossing = (event: AnimationEvent) => {
    // Drawings within the page end their own animations.
    if (event.target === crossing && !event.pseudoElement) end()
  }
  const timer = setTimeout(end, longestSlideMs)
  crossing.addEventListener('animationend', endOfCrossing)
  return end
}
