import { useIsPresent } from 'motion/react'
import { type Ref, useEffect, useEffectEvent, useRef, useState } from 'react'
import { IconButton } from '@/ui/controls/IconButton'
import { useReducedMotion } from '@/ui/env/signals'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { AnimatePresence, m } from '@/ui/motion/m'
import { fade, slideByDirection } from '@/ui/motion/presets'
import type { FigureMode } from '../../chat/questionContext'
import { clampIndex, positionText } from '../figureIndex'
import type { FigureRef } from '../figureRecords'
import { FigureViewerPanel } from './FigureViewerPanel'
import { FigureZoomStage } from './FigureZoomStage'

export interface FigureViewerProps {
  figures: readonly FigureRef[]
  index: number
  onIndex: (index: number) => void
  onClose: () => void
  canOpenInBook: (figure: FigureRef) => boolean
  onOpenInBook: (figure: FigureRef) => void
  onAsk: (figure: FigureRef, mode: FigureMode) => void
  askDisabled: boolean
  closeButton: Ref<HTMLButtonElement>
}

/** One figure at a time on a dark stage, with what the book says about it. */
export function FigureViewer(props: FigureViewerProps) {
  const { figures, index, onIndex, onClose, canOpenInBook, onOpenInBook, onAsk, askDisabled, closeButton } = props
  const reduceMotion = useReducedMotion()
  const frame = useRef<HTMLDivElement>(null)
  const [direction, setDirection] = useState(1)
  const count = figures.length
  const figure = figures[index]!
  const hasMore = count > 1
  const slideDirection = reduceMotion ? 0 : direction

  const canGo = (step: number) => clampIndex(index + step, count) !== index
  function go(step: 1 | -1) {
    if (!canGo(step)) return
    setDirection(step)
    onIndex(index + step)
  }
  /** Lets the tutor shine through while the picture is pulled away. */
  const showDismiss = (progress: number) => frame.current?.style.setProperty('--pulled', String(progress))

  const turnPage = useEffectEvent((event: KeyboardEvent) => {
    if (event.defaultPrevented || (event.key !== 'ArrowLeft' && event.key !== 'ArrowRight')) return
    event.preventDefault()
    event.stopPropagation()
    go(event.key === 'ArrowLeft' ? 1 : -1)
  })
  // The page itself listens, because a button that is disabled at the last figure loses the focus to it. It listens
  // first, because the dialog keeps the arrow keys to itself.
  const isPresent = useIsPresent()
  useEffect(() => {
    if (!isPresent) return
    const listener = (event: KeyboardEvent) => turnPage(event)
    document.addEventListener('keydown', listener, true)
    return () => document.removeEventListener('keydown', listener, true)
  }, [isPresent])

  return (
    <div ref={frame} className="contents">
      <m.div variants={fade} className="absolute inset-0">
        <div className="size-full bg-stage opacity-[calc(1-0.6*var(--pulled,0))] transition-opacity duration-100" />
      </m.div>
      <m.header variants={fade} className="relative">
        <div className="flex items-center justify-between px-3 pt-(--study-safe-area-top) pb-2 text-paper opacity-[calc(1-var(--pulled,0))] transition-opacity duration-100">
          <IconButton
            ref={closeButton}
            label="بستن شکل"
            tone="plain"
            round
            className="text-paper/85 hover:bg-paper/10"
            onClick={onClose}
          >
            <Icon name="x" size={20} />
          </IconButton>
          {hasMore && (
            <span aria-live="polite" className="px-2 text-[12.5px] tabular-nums opacity-70">
              {positionText(index, count)}
            </span>
          )}
        </div>
      </m.header>
      <m.div variants={fade} className="relative min-h-0 flex-1">
        <AnimatePresence initial={false} custom={slideDirection}>
          <m.div
            key={figure.id}
            className="absolute inset-0"
            custom={slideDirection}
            variants={slideByDirection}
            initial="enter"
            animate="center"
            exit="exit"
          >
            <FigureZoomStage
              figure={figure}
              reduceMotion={reduceMotion}
              onDismiss={onClose}
              onDismissProgress={showDismiss}
              onSwipe={hasMore ? go : undefined}
              canSwipe={canGo}
            />
          </m.div>
        </AnimatePresence>
        {hasMore && (
          <>
            <FigureViewerSideButton side="start" label="شکل قبلی" disabled={!canGo(-1)} onClick={() => go(-1)} />
            <FigureViewerSideButton side="end" label="شکل بعدی" disabled={!canGo(1)} onClick={() => go(1)} />
          </>
        )}
      </m.div>
      <FigureViewerPanel
        figure={figure}
        reduceMotion={reduceMotion}
        askDisabled={askDisabled}
        onAsk={onAsk}
        onOpenInBook={canOpenInBook(figure) ? onOpenInBook : undefined}
      />
    </div>
  )
}

interface FigureViewerSideButtonProps {
  side: 'start' | 'end'
  label: string
  disabled: boolean
  onClick: () => void
}

/** For devices with a mouse. Fingers swipe. */
const FigureViewerSideButton = ({ side, label, disabled, onClick }: FigureViewerSideButtonProps) => (
  <button
    type="button"
    aria-label={label}
    disabled={disabled}
    className={mergeClassNames(
      'absolute top-1/2 hidden size-9 -translate-y-1/2 place-items-center rounded-full bg-(--vm-coach-scrim) text-paper opacity-70 transition-opacity hover:opacity-100 disabled:pointer-events-none disabled:opacity-0 [@media(hover:hover)]:grid',
      side === 'start' ? 'start-2' : 'end-2',
    )}
    onClick={onClick}
  >
    <Icon name={side === 'start' ? 'back' : 'fwd'} size={16} />
  </button>
)
