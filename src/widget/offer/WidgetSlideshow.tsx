import { type CSSProperties, useEffect, useRef, useState } from 'react'
import { useInView } from '@/ui/activity/visibility'
import { moveTabFocus } from '@/ui/controls/tabKeys'
import { useReducedMotion } from '@/ui/env/signals'
import { useWidgetPreviewPage } from '../template/useWidgetPreviewPage'
import { WidgetPreview } from '../template/WidgetPreview'
import type { WidgetSlide } from './widgetSlides'
import css from './widgetSlideshow.module.css'

const slideMs = 3400
const stillSlideMs = 5000
const leaveMs = 600
const previewScale = 0.8

export function WidgetSlideshow({ slides, paused }: { slides: WidgetSlide[]; paused: boolean }) {
  const still = useReducedMotion()
  const root = useRef<HTMLDivElement>(null)
  const { inView } = useInView(root, !paused)
  const [{ current, leaving }, setShown] = useState<{ current: number; leaving: number | null }>({
    current: 0,
    leaving: null,
  })
  const count = slides.length
  const index = current < count ? current : 0
  const isRunning = !paused && inView && count > 1
  const durationMs = still ? stillSlideMs : slideMs

  const show = (next: number) => next !== index && setShown({ current: next, leaving: index })

  useEffect(() => {
    if (!isRunning) return
    const timer = setTimeout(() => setShown({ current: (index + 1) % count, leaving: index }), durationMs)
    return () => clearTimeout(timer)
  }, [isRunning, index, count, durationMs])

  useEffect(() => {
    if (leaving === null) return
    const timer = setTimeout(() => setShown(shown => ({ ...shown, leaving: null })), leaveMs)
    return () => clearTimeout(timer)
  }, [leaving])

  // The next slide is there before its turn, so that it fades in complete.
  const drawn = new Set([index, leaving, isRunning ? (index + 1) % count : null])
  return (
    <div ref={root} className="flex flex-col items-center">
      <div className={css.stage}>
        {!count && <StageStandIn />}
        {slides.map(
          (slide, at) => drawn.has(at) && <Slide key={slide.key} slide={slide} shown={at === index} still={still} />,
        )}
      </div>
      <p aria-live="polite" className="mt-2 text-[12.5px] text-mut">
        {slides[index]?.caption ?? '\u00a0'}
      </p>
      {count > 1 && (
        <div role="tablist" aria-label="طرح‌های ویجت" onKeyDown={moveTabFocus} className="mt-1 flex w-36 gap-1.5">
          {slides.map((slide, at) => (
            <button
              key={slide.key}
              type="button"
              role="tab"
              aria-selected={at === index}
              aria-label={slide.caption}
              tabIndex={at === index ? 0 : -1}
              onClick={() => show(at)}
              className="flex-1 py-2.5"
            >
              <span className="block h-1 overflow-hidden rounded-full bg-line-strong">
                <span
                  className={css.bar}
                  data-fill={at < index ? 'full' : at > index ? 'empty' : isRunning && !still ? 'running' : 'full'}
                  style={{ '--slide-time': `${durationMs}ms` } as CSSProperties}
                />
              </span>
            </button>
          ))}
        </div>
      )}
    </div>
  )
}

function Slide({ slide, shown, still }: { slide: WidgetSlide; shown: boolean; still: boolean }) {
  const page = useWidgetPreviewPage(slide.design, slide.vars, still)
  const [isDrawn, setIsDrawn] = useState(false)
  return (
    <div aria-hidden={!shown} data-shown={shown} className={css.slide}>
      {!isDrawn && <StageStandIn />}
      {page && (
        <WidgetPreview page={page} title={slide.caption} scale={previewScale} onDrawn={() => setIsDrawn(true)} />
      )}
    </div>
  )
}

const StageStandIn = () => <span aria-hidden className={css.standIn} />
