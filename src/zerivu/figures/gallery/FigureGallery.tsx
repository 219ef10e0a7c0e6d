/*
 * Keeps the picture strip, thumbnails or dots, counter, caption and questions on one shared index.
 * The parent owns that index: a swipe or a tap reports through `onIndex`, and the new value comes
 * back down as a prop. The gallery itself remembers only which way the last change went, which
 * steers the animations.
 */
import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { useReducedMotion } from '@/ui/env/signals'
import type { FigureMode } from '../../chat/questionContext'
import { FigureAskActions } from '../FigureAskActions'
import type { FigureRef } from '../figureRecords'
import { FigureThumbStrip } from './FigureThumbStrip'
import { GalleryCaption } from './GalleryCaption'
import { GalleryCounter } from './GalleryCounter'
import { GalleryDots } from './GalleryDots'
import { GalleryStrip } from './GalleryStrip'

interface FigureGalleryProps {
  /**
   * Must hold at least one figure, because the first one is the fallback below.
   */
  figures: readonly FigureRef[]
  index: number
  onIndex: (index: number) => void
  askDisabled: boolean
  onOpen: (index: number, opener: HTMLElement) => void
  onAsk: (figure: FigureRef, mode: FigureMode) => void
}

/** Several figures side by side, with what belongs to the one that is seen. */
export function FigureGallery(props: FigureGalleryProps) {
  const { figures, index, onIndex, askDisabled, onOpen, onAsk } = props
  const isStill = useReducedMotion()
  const [last, setLast] = useState({ index, direction: 1 })
  // Set during rendering, so React renders again with the new direction before the children are
  // drawn. Going from 3 to 1 gives -1, and from 1 to 2 gives 1. The condition turns false after
  // one pass, which prevents a loop.
  if (last.index !== index) setLast({ index, direction: index < last.index ? -1 : 1 })
  // Zero tells the animations that there is no side to move from or to.
  const direction = isStill ? 0 : last.direction
  const count = figures.length
  // The caption and the questions use this same figure, so a question is about the one described.
  const figure = figures[index] ?? figures[0]!
  return (
    <div>
      <GalleryStrip figures={figures} index={index} onIndex={onIndex} onOpen={onOpen} />
      <div className="mt-1 flex h-10 items-center justify-between gap-3">
        {count > 2 ? (
          <FigureThumbStrip figures={figures} index={index} onPick={onIndex} />
        ) : (
          <GalleryDots count={count} index={index} />
        )}
        <GalleryCounter index={index} count={count} direction={direction} />
      </div>
      <GalleryCaption figure={figure} direction={direction} />
      <div className="mt-2.5">
        <FigureAskActions disabled={askDisabled} onAsk={mode => onAsk(figure, mode)} />
      </div>
      <p aria-live="polite" className="sr-only">
        {toPersianDigits(`شکل ${index + 1} از ${count}`)}
      </p>
    </div>
  )
}
