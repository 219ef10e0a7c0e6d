import { memo, useRef, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { afterDrawerBack } from '@/core/history/drawerHistory'
import { useReducedMotion } from '@/ui/env/signals'
import { AnimatePresence, m } from '@/ui/motion/m'
import { fade, zoomFade } from '@/ui/motion/presets'
import type { SourceItem } from '../answer/sources'
import type { FigureMode } from '../chat/questionContext'
import { clampIndex } from './figureIndex'
import type { FigureRef } from './figureRecords'
import { figureAsSource, figureNumberLabel } from './figureTexts'
import { FigureGallery } from './gallery/FigureGallery'
import { SingleFigureCard } from './SingleFigureCard'
import { FigureViewerPortal } from './viewer/FigureViewerPortal'

interface AnswerFiguresProps {
  figures: readonly FigureRef[]
  /** True while the answer is being received. */
  animateIn: boolean
  askDisabled: boolean
  canOpen: (source: SourceItem) => boolean
  onOpen: (source: SourceItem) => void
  onAsk: (figure: FigureRef, mode: FigureMode) => void
}

/**
 * The figures of an answer: one as a card, several as a gallery, and any of them on the whole screen. It is memoised by
 * hand, because the answer around it is drawn again with every few letters.
 */
export const AnswerFigures = memo(function AnswerFigures(props: AnswerFiguresProps) {
  const { figures, animateIn, askDisabled, canOpen, onOpen, onAsk } = props
  const [position, setPosition] = useState(0)
  const [isOpen, setOpen] = useState(false)
  const opener = useRef<HTMLElement>(null)
  const entrance = useReducedMotion() ? fade : zoomFade
  const count = figures.length

  // More figures may come while the answer is being received. The student stays with the one they look at.
  const [seen, setSeen] = useState(figures)
  if (seen !== figures) {
    const current = figures.findIndex(({ id }) => id === seen[position]?.id)
    setSeen(figures)
    setPosition(current >= 0 ? current : clampIndex(position, count))
    if (!count) setOpen(false)
  }
  const index = clampIndex(position, count)

  function open(at: number, button: HTMLElement) {
    opener.current = button
    setPosition(at)
    setOpen(true)
  }
  /** What leaves the viewer waits until its history entry is gone. Going back would otherwise undo it. */
  const leaveFor = (action: () => void) => {
    setOpen(false)
    afterDrawerBack(action)
  }

  const [first] = figures
  const isGallery = count > 1
  const title = isGallery ? 'شکل‌های این جواب' : 'شکل کتاب'
  return (
    <>
      <AnimatePresence mode="wait" initial={animateIn}>
        {first && (
          <m.section
            key={isGallery ? 'gallery' : 'single'}
            aria-label={title}
            className="grid min-w-0 grid-cols-[minmax(0,1fr)] gap-2"
            variants={entrance}
            initial="hidden"
            animate="show"
            exit="exit"
          >
            {(isGallery || !figureNumberLabel(first.caption)) && (
              <p aria-hidden className="flex items-center gap-2 font-semibold text-[11px] text-faint">
                {title}
                {isGallery && (
                  <>
                    <span className="h-3 w-px bg-line-strong" />
                    {toPersianDigits(count)}
                  </>
                )}
              </p>
            )}
            {isGallery ? (
              <FigureGallery
                figures={figures}
                index={index}
                onIndex={setPosition}
                askDisabled={askDisabled}
                onOpen={open}
                onAsk={onAsk}
              />
            ) : (
              <SingleFigureCard figure={first} askDisabled={askDisabled} onOpen={open} onAsk={onAsk} />
            )}
          </m.section>
        )}
      </AnimatePresence>
      <FigureViewerPortal
        figures={figures}
        index={isOpen ? index : null}
        onIndex={setPosition}
        onClose={() => setOpen(false)}
        returnFocus={opener}
        canOpenInBook={figure => canOpen(figureAsSource(figure))}
        onOpenInBook={figure => leaveFor(() => onOpen(figureAsSource(figure)))}
        onAsk={(figure, mode) => leaveFor(() => onAsk(figure, mode))}
        askDisabled={askDisabled}
      />
    </>
  )
})
