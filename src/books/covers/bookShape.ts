import { clamp } from '@/core/clamp'

// The shape of a book on the screen: a box of the given thickness, turned and seen in perspective. Its sides are laid out
// here and drawn flat. A browser that turns them itself keeps each side of each book as a picture of its own, which is
// too much for a phone that shows dozens.

type Point = readonly [x: number, y: number]
/** A place on the book: x to the right, y down, z to the viewer; the face lies at 0. */
type Vertex = readonly [x: number, y: number, z: number]

export interface BookSide {
  width: number
  height: number
  /** Lays the flat side onto the box; its origin is the top left corner. */
  transform: string
  clipPath?: string
}

export interface BookShape {
  face: BookSide
  back: BookSide
  /** Lies hidden behind the book and casts its shadow. */
  shade: BookSide
  /** The sides between the boards are null where they are turned away. */
  pages: BookSide | null
  pagesTop: BookSide | null
  pagesBottom: BookSide | null
  spine: BookSide | null
  /** Of the corners on the open side. */
  radius: number
  /** From one line to the next across the pages. */
  sheet: number
}

/** A small cover gets a thinner book, or its pages would outweigh it. */
export function bookThickness(w: number, pages: number) {
  const boards = 0.07 + 0.06 * clamp((w - 40) / 60)
  return w * (boards + Math.min(0.13, pages / 1600) * Math.min(1, w / 100))
}

export function bookShape(w: number, h: number, pages: number, tiltY: number, tiltX: number): BookShape {
  const t = bookThickness(w, pages)
  const inset = Math.max(Math.min(2.5, 0.06 * w), 0.028 * w)
  const radius = Math.max(1.5, 0.02 * w)
  const [top, bottom] = [inset, h - inset]
  const view = viewOf(w, h, t, tiltY, tiltX)
  const side = (width: number, height: number, corners: Corners) => flatSide(width, height, corners, view)

  return {
    face: faceSide(w, h, view),
    back: backSide(w, h, t, radius, view),
    shade: side(w, 0.8 * h, [
      [0, 0.2 * h, -t],
      [0, h, -t],
      [w, h, -t],
    ])!,
    pages: side(t, h - 2 * inset, [
      [inset, top, -t],
      [inset, bottom, -t],
      [inset, bottom, 0],
    ]),
    pagesTop: side(w - inset, t, [
      [inset, top, -t],
      [inset, top, 0],
      [w, top, 0],
    ]),
    pagesBottom: side(w - inset, t, [
      [inset, bottom, 0],
      [inset, bottom, -t],
      [w, bottom, -t],
    ]),
    spine: side(t, h, [
      [w, 0, 0],
      [w, h, 0],
      [w, h, -t],
    ]),
    radius,
    // Lines that are seen any closer together than this flicker.
    sheet: Math.max(0.09 * t, 1.6 / Math.max(0.1, Math.abs(Math.sin((tiltY * Math.PI) / 180)))),
  }
}

/** Where a vertex is seen, times how far away it is: both are even over a flat side, their quotient is not. */
type View = (vertex: Vertex) => Vertex

function viewOf(w: number, h: number, t: number, tiltY: number, tiltX: number): View {
  const distance = 9 * w
  const eye = [0.5 * w, 0.45 * h] as const
  const [turn, tip] = [(tiltY * Math.PI) / 180, (tiltX * Math.PI) / 180]
  return ([left, down, z]) => {
    const [x, y] = [left - w / 2, down - h / 2]
    const depth = y * Math.sin(tip) + z * Math.cos(tip)
    const seenX = x * Math.cos(turn) + depth * Math.sin(turn) + w / 2 - eye[0]
    const seenY = y * Math.cos(tip) - z * Math.sin(tip) + h / 2 - eye[1]
    const away = 1 - (depth * Math.cos(turn) - x * Math.sin(turn) - t / 2) / distance
    return [seenX + eye[0] * away, seenY + eye[1] * away, away]
  }
}

const matrix = (name: string, values: number[]) => `${name}(${values.map(value => +value.toFixed(5)).join(',')})`

/** The face carries a picture, so it is laid on exactly, with its far edge shorter than the near one. */
function faceSide(w: number, h: number, view: View): BookSide {
  const origin = view([0, 0, 0])
  const step = (to: Vertex) => view(to).map((value, index) => value - origin[index]!) as [number, number, number]
  const [right, down] = [step([1, 0, 0]), step([0, 1, 0])]
  const column = ([x, y, away]: Vertex) => [x, y, 0, away]
  return {
    width: w,
    height: h,
    transform: matrix('matrix3d', [...column(right), ...column(down), 0, 0, 1, 0, ...column(origin)]),
  }
}

const seenAt = (view: View, vertex: Vertex): Point => {
  const [x, y, away] = view(vertex)
  return [x / away, y / away]
}

/** Of the back board only a rim is seen, but on all sides: it is cut out to its outline, round on the open side. */
function backSide(w: number, h: number, t: number, radius: number, view: View): BookSide {
  const corner = (y: number, from: number) =>
    [0, 30, 60, 90].map((degrees): Vertex => {
      const angle = ((from + degrees) * Math.PI) / 180
      return [radius + radius * Math.cos(angle), y + radius * Math.sin(angle), -t]
    })
  const outline: Vertex[] = [...corner(radius, 180), [w, 0, -t], [w, h, -t], ...corner(h - radius, 90)]
  const points = outline.map(vertex => seenAt(view, vertex))
  const [xs, ys] = [points.map(([x]) => x), points.map(([, y]) => y)]
  const [left, top] = [Math.min(...xs), Math.min(...ys)]
  return {
    width: Math.max(...xs) - left,
    height: Math.max(...ys) - top,
    transform: matrix('matrix', [1, 0, 0, 1, left, top]),
    clipPath: `polygon(${points.map(([x, y]) => `${(x - left).toFixed(2)}px ${(y - top).toFixed(2)}px`).join(',')})`,
  }
}

type Corners = readonly [topLeft: Vertex, bottomLeft: Vertex, bottomRight: Vertex]

/** The sides between the boards are narrow strips, for which a plain slant is as good. Null for a side that is turned away. */
function flatSide(width: number, height: number, corners: Corners, view: View): BookSide | null {
  const [topLeft, bottomLeft, bottomRight] = corners.map(corner => seenAt(view, corner)) as [Point, Point, Point]
  const right = [(bottomRight[0] - bottomLeft[0]) / width, (bottomRight[1] - bottomLeft[1]) / width] as const
  const down = [(bottomLeft[0] - topLeft[0]) / height, (bottomLeft[1] - topLeft[1]) / height] as const
  if (right[0] * down[1] - right[1] * down[0] < 0.01) return null
  return { width, height, transform: matrix('matrix', [...right, ...down, ...topLeft]) }
}
