import { sparkPath } from '../logoArt'

// Every outline here is four cubic curves that run clockwise from the top, as the logo's spark does. A browser blends
// two outlines only when their commands are the same; otherwise it jumps from one to the next.

type Point = [x: number, y: number]

interface Flame {
  tip: Point
  /** The middle of the round bottom. */
  base: Point
  width: number
  /** How far the neck below the tip bends to the right, or to the left when it is negative. */
  bend?: number
}

/** The length of a curve's handles that makes it a quarter of a circle, as a share of the radius. */
const roundness = 0.5523

const tidy = (value: number) => Number(value.toFixed(2))
const curve = (...numbers: number[]) => `C${numbers.map(tidy).join(' ')}`

/** Returns the two curves of a round bottom, from its right end to its left. */
const bowl = (x: number, y: number, radius: number, depth: number) =>
  curve(x + radius, y + depth * roundness, x + radius * roundness, y + depth, x, y + depth) +
  curve(x - radius * roundness, y + depth, x - radius, y + depth * roundness, x - radius, y)

function flame({ tip: [tipX, tipY], base: [x, baseY], width, bend = 0 }: Flame) {
  const radius = width / 2
  const depth = Math.min(radius, (baseY - tipY) * 0.36)
  const bellyY = baseY - depth
  const rise = bellyY - tipY
  // The side that the neck bends to bulges, and the other one is hollow.
  const rightNeckY = tipY + rise * 0.4 - bend
  const leftNeckY = tipY + rise * 0.4 + bend
  const shoulderY = bellyY - rise * 0.42
  return [
    `M${tipX} ${tipY}`,
    curve(tipX + bend + radius * 0.22, rightNeckY, x + radius, shoulderY, x + radius, bellyY),
    bowl(x, bellyY, radius, depth),
    curve(x - radius, shoulderY, tipX + bend - radius * 0.22, leftNeckY, tipX, tipY),
    'Z',
  ].join('')
}

/** Returns a circle around the spark's centre. */
export function dot(radius: number) {
  const handle = radius * roundness
  return [
    `M74 ${25 - radius}`,
    curve(74 + handle, 25 - radius, 74 + radius, 25 - handle, 74 + radius, 25),
    bowl(74, 25, radius, radius),
    curve(74 - radius, 25 - handle, 74 - handle, 25 - radius, 74, 25 - radius),
    'Z',
  ].join('')
}

/** Returns the logo's spark, scaled about its centre. */
export const star = (scale: number) =>
  sparkPath.replace(
    /([\d.]+) ([\d.]+)/g,
    (_, x, y) => `${tidy(74 + (Number(x) - 74) * scale)} ${tidy(25 + (Number(y) - 25) * scale)}`,
  )

export const body = {
  a: flame({ tip: [73, 3], base: [74, 45], width: 28, bend: 3 }),
  b: flame({ tip: [78, 4], base: [74, 45], width: 27, bend: -5 }),
  c: flame({ tip: [72.5, 0], base: [74, 45], width: 25, bend: 2 }),
  d: flame({ tip: [76, 6], base: [74, 45], width: 34, bend: -2 }),
  e: flame({ tip: [68.5, 3], base: [73.5, 45], width: 28, bend: 6 }),
  f: flame({ tip: [79.5, 2], base: [74.5, 45], width: 30, bend: -4 }),
  small: flame({ tip: [75, 9], base: [74, 45], width: 21, bend: -2 }),
  smaller: flame({ tip: [74, 14], base: [74, 45], width: 15, bend: 1 }),
  lifted: flame({ tip: [74, 12], base: [74, 43], width: 13 }),
  drop: flame({ tip: [74, 11], base: [74, 38], width: 9 }),
  stretched: flame({ tip: [74, 7], base: [74, 37], width: 9 }),
}

export const core = {
  a: flame({ tip: [73.5, 21], base: [74, 38], width: 10, bend: 1 }),
  b: flame({ tip: [74.5, 19], base: [74, 38], width: 11, bend: -1 }),
  c: flame({ tip: [74, 23.5], base: [74, 38], width: 9 }),
  small: flame({ tip: [74, 25], base: [74, 40], width: 8 }),
  lifted: flame({ tip: [74, 24], base: [74, 38], width: 8 }),
  drop: flame({ tip: [74, 23], base: [74, 34.5], width: 7 }),
  stretched: flame({ tip: [74, 21], base: [74, 33], width: 8 }),
}

const restingEnvelope = flame({ tip: [74, 1], base: [74, 47], width: 35, bend: 2 })

export const envelope = [
  restingEnvelope,
  flame({ tip: [79, 0], base: [74.5, 47], width: 33, bend: -4 }),
  flame({ tip: [73, 3], base: [74, 47], width: 39, bend: 1 }),
  flame({ tip: [69, 0], base: [73.5, 47], width: 34, bend: 4 }),
  restingEnvelope,
]

/** Returns the five outlines of a tongue that leaves the flame at `from` and dies away at `to`. */
const tongue = ([fromX, fromY]: Point, [toX, toY]: Point, width: number) =>
  [0, 0.3, 0.58, 0.82, 1].map((way, step) => {
    const x = fromX + (toX - fromX) * way
    const y = fromY + (toY - fromY) * way
    const size = 1 - way * 0.68
    const sway = step % 2 ? 1 : -1
    return flame({
      tip: [tidy(x + sway * size), tidy(y - 9 * size)],
      base: [x, y + 6 * size],
      width: width * size,
      bend: -sway * size,
    })
  })

export const tongues = {
  right: tongue([84, 29], [89, 3], 7),
  left: tongue([64, 30], [60, 9], 6.5),
  middle: tongue([78, 27], [81, 6], 5.5),
}
