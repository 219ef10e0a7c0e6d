import { memo } from 'react'
import type { SketchStroke } from '../store/studyNote'
import { inkHeight, inkWidth, strokePath } from './strokes'

/** A finished stroke is outlined once, however often the board renders while the next one is drawn. */
const Stroke = memo(function Stroke({ stroke, height }: { stroke: SketchStroke; height: number }) {
  return <path d={strokePath(stroke, height)} fill={stroke.color} />
})

export function SketchInk({ strokes, ratio }: { strokes: SketchStroke[]; ratio: number }) {
  const height = inkHeight(ratio)
  return (
    <svg
      aria-hidden="true"
      viewBox={`0 0 ${inkWidth} ${height}`}
      preserveAspectRatio="none"
      className="pointer-events-none absolute inset-0 size-full"
    >
      {strokes.map((stroke, index) => (
        <Stroke key={index} stroke={stroke} height={height} />
      ))}
    </svg>
  )
}
