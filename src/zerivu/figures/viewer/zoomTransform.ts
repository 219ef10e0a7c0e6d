/** A place relative to the middle of the stage, in px. */
export interface Spot {
  x: number
  y: number
}

export interface Size {
  width: number
  height: number
}

/** How the picture lies on the stage. Its middle is moved by `x` and `y`. */
export interface ZoomTransform extends Spot {
  scale: number
}

export const unzoomed: ZoomTransform = { scale: 1, x: 0, y: 0 }

export const isZoomed = ({ scale }: ZoomTransform) => scale > 1.01

const largestScale = 4
const clampScale = (scale: number) => (Number.isFinite(scale) ? Math.min(largestScale, Math.max(1, scale)) : 1)

/** Zooms so that what lies under the spot stays there. */
export function zoomAbout({ scale, x, y }: ZoomTransform, spot: Spot, to: number): ZoomTransform {
  const next = clampScale(to)
  const growth = next / scale
  return { scale: next, x: spot.x - (spot.x - x) * growth, y: spot.y - (spot.y - y) * growth }
}

/**
 * Holds the picture so that no side of it is pulled into the stage, and centres it where it is smaller. A picture that
 * already lies beyond its edges, as after a pinch, may stay `from` where it is but not go further.
 */
export function boundTransform(
  { scale, x, y }: ZoomTransform,
  content: Size,
  stage: Size,
  from: Spot = unzoomed,
): ZoomTransform {
  const held = clampScale(scale)
  const hold = (offset: number, length: number, room: number, start: number) => {
    const most = Math.max(0, (length * held - room) / 2)
    // Adding 0 turns -0 into 0.
    return Math.min(Math.max(most, start), Math.max(Math.min(-most, start), offset)) + 0
  }
  return {
    scale: held,
    x: hold(x, content.width, stage.width, from.x),
    y: hold(y, content.height, stage.height, from.y),
  }
}

/** The margin around the picture, with room for the hint below it. */
const margin = { width: 32, height: 56 }

export const boxOf = ({ width, height }: Size): Size => ({
  width: Math.max(0, width - margin.width),
  height: Math.max(0, height - margin.height),
})

/** Returns the size at which the whole picture fills the box in one direction. */
export function fitInto(box: Size, { width, height }: Size): Size {
  if (!(width > 0 && height > 0)) return box
  const scale = Math.min(box.width / width, box.height / height)
  return { width: width * scale, height: height * scale }
}
