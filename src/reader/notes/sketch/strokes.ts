import { getStroke } from 'perfect-freehand'
import type { SketchPoint, SketchStroke } from '../store/studyNote'

/** The width of the drawing's view box. Its height follows the board's ratio. */
export const inkWidth = 1000

export const inkHeight = (ratio: number) => Math.max(1, Math.round(inkWidth * ratio))

/** A note is written whole at each change, and digits beyond these would only make it larger. */
export const toStoredPrecision = (value: number) => Math.round(value * 10_000) / 10_000

export function pointOnBoard(
  board: DOMRect,
  { clientX, clientY, pressure }: Pick<PointerEvent, 'clientX' | 'clientY' | 'pressure'>,
): SketchPoint {
  return [
    toStoredPrecision((clientX - board.left) / board.width),
    toStoredPrecision((clientY - board.top) / board.height),
    toStoredPrecision(pressure > 0 ? pressure : 0.5),
  ]
}

/** It is measured in board widths. */
const eraserReach = 0.03

/** Returns the strokes that the eraser leaves when it touches this point. */
export const eraseAt = (strokes: SketchStroke[], [x, y]: SketchPoint, ratio: number) =>
  strokes.filter(({ points }) => points.every(point => Math.hypot(point[0] - x, (point[1] - y) * ratio) > eraserReach))

/** Returns the stroke's outline as SVG path data: a closed chain of curves through the midpoints of its corners. */
export function strokePath({ points, size }: SketchStroke, height: number) {
  const outline = getStroke(
    points.map(([x, y, pressure]) => [x * inkWidth, y * height, pressure]),
    {
      size: size * inkWidth,
      thinning: 0.55,
      smoothing: 0.6,
      streamline: 0.45,
      easing: t => Math.sin((t * Math.PI) / 2),
      last: true,
    },
  )
  const [first] = outline
  if (!first) return ''
  const pair = (x: number, y: number) => `${x.toFixed(1)} ${y.toFixed(1)}`
  const curves = outline.map(([x, y], index) => {
    const [nextX, nextY] = outline[index + 1] ?? first
    return `${pair(x, y)} ${pair((x + nextX) / 2, (y + nextY) / 2)}`
  })
  return `M${pair(first[0], first[1])}Q${curves.join(' ')}Z`
}
