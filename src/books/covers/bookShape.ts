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

interface BookShape {
  face: BookSide
  back: BookSide
  /** Lies hidden behind the book and casts its shadow. */
  shade: BookSide
  /** The sides between the boards are null where they are turned away. */
  pages: BookSide | null
  pagesTop: BookSide | null
  pagesBottom: BookSide | null
  spine: BookSide | null
  /** The radius of the corners on the open side. */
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
    face: faceSide(w, h, radius, view),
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

const matrix = (values: number[]) => `matrix(${values.map(value => +value.toFixed(5)).join(',')})`

const seenAt = (view: View, vertex: Vertex): Point => {
  const [x, y, away] = view(vertex)
  return [x / away, y / away]
}

/** The outline of a board at the depth `z`, with round corners on the open side. */
function boardOutline(w: number, h: number, z: number, radius: number, view: View): Point[] {
  const corner = (y: number, from: number) =>
    [0, 30, 60, 90].map((degrees): Vertex => {
      const angle = ((from + degrees) * Math.PI) / 180
      return [radius + radius * Math.cos(angle), y + radius * Math.sin(angle), z]
    })
  const outline: Vertex[] = [...corner(radius, 180), [w, 0, z], [w, h, z], ...corner(h - radius, 90)]
  return outline.map(vertex => seenAt(view, vertex))
}

function boundsOf(points: Point[]) {
  const [xs, ys] = [points.map(([x]) => x), points.map(([, y]) => y)]
  const [left, top] = [Math.min(...xs), Math.min(...ys)]
  return { left, top, width: Math.max(...xs) - left, height: Math.max(...ys) - top }
}

const polygon = (points: Point[]) =>
  `polygon(${points.map(([x, y]) => `${x.toFixed(2)}px ${y.toFixed(2)}px`).join(',')})`

/**
 * The face is slanted to cover its outline and then cut out to it, which crops a sliver of the picture at the far
 * corners. A `matrix3d` would lay it on exactly, but would make every cover a compositor layer of its own.
 */
function faceSide(w: number, h: number, radius: number, view: View): BookSide {
  const span = (from: Vertex, to: Vertex): Point => {
    const [start, end] = [seenAt(view, from), seenAt(view, to)]
    return [end[0] - start[0], end[1] - start[1]]
  }
  const [rightX, rightY] = span([0, h / 2, 0], [w, h / 2, 0])
  const [downX, downY] = span([w / 2, 0, 0], [w / 2, h, 0])
  const area = rightX * downY - rightY * downX
  // The outline is measured in multiples of the face's two slanted axes.
  const outline = boardOutline(w, h, 0, radius, view).map(
    ([x, y]): Point => [(x * downY - y * downX) / area, (y * rightX - x * rightY) / area],
  )
  const { left, top, width, height } = boundsOf(outline)
  const [scaleX, scaleY] = [width / w, height / h]
  const origin = [left * rightX + top * downX, left * rightY + top * downY]
  return {
    width: w,
    height: h,
    transform: matrix([rightX * scaleX, rightY * scaleX, downX * scaleY, downY * scaleY, ...origin]),
    clipPath: polygon(outline.map(([x, y]) => [(x - left) / scaleX, (y - top) / scaleY])),
  }
}

/** Only a rim of the back board is seen, but on all sides, so the board is cut out to its outline. */
function backSide(w: number, h: number, t: number, radius: number, view: View): BookSide {
  const outline = boardOutline(w, h, -t, radius, view)
  const { left, top, width, height } = boundsOf(outline)
  return {
    width,
    height,
    transform: matrix([1, 0, 0, 1, left, top]),
    clipPath: polygon(outline.map(([x, y]) => [x - left, y - top])),
  }
}

type Corners = readonly [topLeft: Vertex, bottomLeft: Vertex, bottomRight: Vertex]

/** The sides between the boards are narrow strips, for which a plain slant is as good. Null for a side that is turned away. */
function flatSide(width: number, height: number, corners: Corners, view: View): BookSide | null {
  const [topLeft, bottomLeft, bottomRight] = corners.map(corner => seenAt(view, corner)) as [Point, Point, Point]
  const right = [(bottomRight[0] - bottomLeft[0]) / width, (bottomRight[1] - bottomLeft[1]) / width] as const
  const down = [(bottomLeft[0] - topLeft[0]) / height, (bottomLeft[1] - topLeft[1]) / height] as const
  if (right[0] * down[1] - right[1] * down[0] < 0.01) return null
  return { width, height, transform: matrix([...right, ...down, ...topLeft]) }
}
