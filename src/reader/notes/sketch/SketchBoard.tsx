import { type PointerEvent, useRef, useState } from 'react'
import { preventFlings } from '../preventFlings'
import type { SketchStroke } from '../store/studyNote'
import { SketchInk } from './SketchInk'
import { eraseAt, pointOnBoard, toStoredPrecision } from './strokes'

interface SketchBoardProps {
  strokes: SketchStroke[]
  ratio: number
  /** It is null while the eraser is on. */
  pen: Omit<SketchStroke, 'points'> | null
  onChange: (changes: { strokes: SketchStroke[]; ratio?: number }) => void
}

type BoardEvent = PointerEvent<HTMLElement>

const pointOf = (event: BoardEvent) => pointOnBoard(event.currentTarget.getBoundingClientRect(), event)

export function SketchBoard({ strokes, ratio, pen, onChange }: SketchBoardProps) {
  // Several moves can arrive before a render, so the handlers work on the ref and the state only shows it.
  const drawing = useRef<{ pointerId: number; stroke: SketchStroke } | null>(null)
  const [live, setLive] = useState<SketchStroke | null>(null)

  function draw(pointerId: number, stroke: SketchStroke) {
    drawing.current = { pointerId, stroke }
    setLive(stroke)
  }

  function erase(event: BoardEvent) {
    const left = eraseAt(strokes, pointOf(event), ratio)
    if (left.length < strokes.length) onChange({ strokes: left })
  }

  function press(event: BoardEvent) {
    event.preventDefault()
    event.stopPropagation()
    // A second finger or a resting palm must not take over the stroke.
    if (drawing.current) return
    event.currentTarget.setPointerCapture(event.pointerId)
    // Taking the focus closes the keyboard and shows the pens.
    event.currentTarget.focus({ preventScroll: true })
    if (pen) draw(event.pointerId, { ...pen, points: [pointOf(event)] })
    else erase(event)
  }

  function move(event: BoardEvent) {
    if (drawing.current?.pointerId === event.pointerId) {
      const { stroke } = drawing.current
      draw(event.pointerId, { ...stroke, points: [...stroke.points, pointOf(event)] })
    } else if (!pen && event.buttons) erase(event)
  }

  function release(event: BoardEvent) {
    if (drawing.current?.pointerId !== event.pointerId) return
    const { width, height } = event.currentTarget.getBoundingClientRect()
    onChange({
      strokes: [...strokes, drawing.current.stroke],
      ratio: width ? toStoredPrecision(height / width) : ratio,
    })
    drawing.current = null
    setLive(null)
  }

  const shown = live ? [...strokes, live] : strokes
  return (
    <div
      ref={preventFlings}
      role="application"
      aria-label="تختهٔ دست‌نویس"
      tabIndex={-1}
      // The board is paper in both themes, because the strokes keep their colours.
      className="light relative grid cursor-crosshair touch-none place-items-center overflow-hidden rounded-b-vm-lg bg-paper"
      style={{ aspectRatio: `1 / ${ratio}` }}
      onPointerDown={press}
      onPointerMove={move}
      onPointerUp={release}
      onPointerCancel={release}
    >
      {shown.length === 0 && (
        <span className="pointer-events-none text-[13px] text-faint">اینجا با انگشت یا قلم بنویس</span>
      )}
      <SketchInk strokes={shown} ratio={ratio} />
    </div>
  )
}
