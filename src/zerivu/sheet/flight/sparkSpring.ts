export interface Point {
  x: number
  y: number
}

/** The centre of the element on the screen. */
export function elementCentre(element: Element): Point {
  const { left, top, width, height } = element.getBoundingClientRect()
  return { x: left + width / 2, y: top + height / 2 }
}

export interface MovingPoint extends Point {
  /** Velocities, in px per second. */
  vx: number
  vy: number
}

/** Moves the point towards the target for `seconds`. It is slower upwards and downwards, which bends its way. */
export function stepSpring(point: MovingPoint, target: Point, stiffness: number, seconds: number): MovingPoint {
  const [x, vx] = stepAxis(point.x, point.vx, target.x, 1.1 * stiffness, seconds)
  const [y, vy] = stepAxis(point.y, point.vy, target.y, 0.9 * stiffness, seconds)
  return { x, vx, y, vy }
}

function stepAxis(position: number, velocity: number, target: number, omega: number, seconds: number) {
  const next = velocity + (omega ** 2 * (target - position) - 2 * omega * velocity) * seconds
  return [position + next * seconds, next] as const
}

export const distanceTo = (point: Point, target: Point) => Math.hypot(target.x - point.x, target.y - point.y)

export const speedOf = ({ vx, vy }: MovingPoint) => Math.hypot(vx, vy)
