import { type PointerEvent, useRef, useState } from 'react'
import { preventFlings } from '../preventFlings'
import type { SketchStroke } from '../store/studyNote'
import { SketchInk } from './SketchInk'
import { eraseAt, pointOnBoard, toStoredPrecision } from './strokes'

/** A touch that has stayed in its place for so long is a hand that rests on the board, and no stroke. */
const restingHandMs = 100
const restingReach = 0.01

interface SketchBoardProps {
  strokes: SketchStroke[]
  ratio: number
  /** It is null while the eraser is on. */
  pen: Omit<SketchStroke, 'points'> | null
  onChange: (changes: { strokes: SketchStroke[]; ratio?: number }) => void
}

type BoardEvent = PointerEvent<HTMLElement>

interface Drawing {
  pointerId: number
  pointerType: string
  startedAt: number
  stroke: SketchStroke
}

function isRestingHand({ pointerType, startedAt, stroke: { points } }: Drawing, now: number) {
  if (pointerType === 'pen') return false
  const [x, y] = points[0]!
  return now - startedAt > restingHandMs && points.every(point => Math.hypot(point[0] - x, point[1] - y) < restingReach)
}

const pointOf = (event: BoardEvent) => pointOnBoard(event.currentTarget.getBoundingClientRect(), event)

export function SketchBoard({ strokes, ratio, pen, onChange }: SketchBoardProps) {
  // Several moves can arrive before a render, so the handlers work on the ref and the state only shows it.
  const drawing = useRef<Drawing | null>(null)
  const [live, setLive] = useState<SketchStroke | null>(null)

  function draw(next: Drawing) {
    drawing.current = next
    setLive(next.stroke)
  }

  function erase(event: BoardEvent) {
    const left = eraseAt(strokes, pointOf(event), ratio)
    if (left.length < strokes.length) onChange({ strokes: left })
  }

  function press(event: BoardEvent) {
    event.preventDefault()
    event.stopPropagation()
    // A second finger or a palm must not take over the stroke, unless the palm was there first.
    if (drawing.current && !isRestingHand(drawing.current, event.timeStamp)) return
    event.currentTarget.setPointerCapture(event.pointerId)
    // Taking the focus closes the keyboard and shows the pens.
    event.currentTarget.focus({ preventScroll: true })
    const { pointerId, pointerType, timeStamp: startedAt } = event
    if (pen) draw({ pointerId, pointerType, startedAt, stroke: { ...pen, points: [pointOf(event)] } })
    else erase(event)
  }

  function move(event: BoardEvent) {
    if (drawing.current?.pointerId === event.pointerId) {
      const { stroke } = drawing.current
      draw({ ...drawing.current, stroke: { ...stroke, points: [...stroke.points, pointOf(event)] } })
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
