/*
 * Turns pointer and key input into changes of a page range. The range itself belongs to the
 * parent; only the thumb being dragged is remembered here, in a ref because it needs no new
 * render. A press captures the pointer and runs the drag code at once, so a tap on the track moves
 * the nearer thumb there.
 */
import { type KeyboardEvent, type PointerEvent, useRef } from 'react'
import { clamp } from '@/core/clamp'
import { type PageRange, withRangeEnd } from './readingLog'

export const rangeEndLabels = ['از صفحهٔ', 'تا صفحهٔ'] as const

/**
 * Pages grow towards the left here, so the left arrow adds one and the right arrow takes one away.
 */
const keySteps: Record<string, number> = { ArrowLeft: 1, ArrowUp: 1, ArrowRight: -1, ArrowDown: -1 }

interface PageRangeSliderProps {
  min: number
  max: number
  range: PageRange
  /** Returns a page as it is spoken. */
  textOf: (page: number) => string
  onChange: (range: PageRange) => void
}

/** A slider with two thumbs that runs from right to left. */
export function PageRangeSlider({ min, max, range, textOf, onChange }: PageRangeSliderProps) {
  const track = useRef<HTMLDivElement>(null)
  /** The thumb that is being dragged. It is null while both lie under the finger, until the drag shows its direction. */
  const dragged = useRef<0 | 1 | null>(null)
  const [from, to] = range
  // At least 1, so that equal ends don't lead to a division by zero.
  const span = Math.max(1, max - min)
  const shareOf = (page: number) => ((page - min) / span) * 100
  const move = (end: 0 | 1, page: number) => onChange(withRangeEnd(range, end, clamp(page, min, max)))

  function pageAt({ clientX }: PointerEvent) {
    const { right, width } = track.current!.getBoundingClientRect()
    // Measured from the right edge. With pages 10 to 30, a finger a quarter of the way from the
    // right gives 10 + 0.25 × 20 = 15.
    return Math.round(min + clamp((right - clientX) / width, 0, 1) * span)
  }

  function press(event: PointerEvent) {
    if (event.button !== 0) return
    dragged.current = null
    event.currentTarget.setPointerCapture(event.pointerId)
    drag(event)
  }

  function drag(event: PointerEvent) {
    // Moves also arrive when a mouse merely passes over; only a press that captured the pointer
    // may drag.
    if (!event.currentTarget.hasPointerCapture(event.pointerId)) return
    const page = pageAt(event)
    if (dragged.current === null && page === from && page === to) return
    // The nearer thumb is taken, and the first on a tie unless the page lies beyond the second.
    // With both on 12, moving to 13 picks the second and moving to 11 the first.
    dragged.current ??= Math.abs(page - from) <= Math.abs(page - to) && page <= to ? 0 : 1
    if (page !== range[dragged.current]) move(dragged.current, page)
  }

  function pressKey(end: 0 | 1, event: KeyboardEvent) {
    const step = keySteps[event.key]
    if (!step) return
    // Keeps the arrow keys from scrolling the sheet as well.
    event.preventDefault()
    move(end, range[end] + step)
  }

  return (
    <div
      data-base-ui-swipe-ignore
      className="relative h-10 cursor-pointer touch-none select-none"
      onPointerDown={press}
      onPointerMove={drag}
    >
      <div ref={track} className="absolute inset-x-4 top-4 h-2 rounded-full bg-line-strong">
        <div
          className="absolute inset-y-0 bg-brand-mark"
          style={{ right: `${shareOf(from)}%`, left: `${100 - shareOf(to)}%` }}
        />
        {([0, 1] as const).map(end => (
          <div
            key={end}
            role="slider"
            tabIndex={0}
            aria-label={rangeEndLabels[end]}
            aria-valuemin={min}
            aria-valuemax={max}
            aria-valuenow={range[end]}
            aria-valuetext={textOf(range[end])}
            onKeyDown={event => pressKey(end, event)}
            className="absolute -top-2 -mx-3 size-6 rounded-full bg-ink shadow-md outline-offset-4 ring-4 ring-brand"
            style={{ right: `${shareOf(range[end])}%` }}
          />
        ))}
      </div>
    </div>
  )
}
