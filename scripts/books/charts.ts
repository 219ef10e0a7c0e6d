import { toPersianDigits } from '@/core/format/persian'

type Point = readonly [x: number, y: number]

interface Curve {
  /** Returns the height at x. Both go from 0 to 1. */
  at: (x: number) => number
  label?: string
  labelAt?: Point
  soft?: boolean
}

const round = (value: number) => Number(value.toFixed(1))
export const label = (x: number, y: number, text: string, more = '') =>
  `<text x="${x}" y="${y}" ${more}>${toPersianDigits(text)}</text>`

const frame = { left: 44, right: 388, top: 14, bottom: 172 }
const place = (x: number, y: number): Point => [
  round(frame.left + x * (frame.right - frame.left)),
  round(frame.bottom - y * (frame.bottom - frame.top)),
]

const axes = (across: string, up: string, ticks: readonly string[]) => `
  <path d="M${frame.left} ${frame.top}V${frame.bottom}H${frame.right}" class="line"/>
  ${label((frame.left + frame.right) / 2, 205, across)}
  ${label(0, 0, up, `transform="translate(16 ${(frame.top + frame.bottom) / 2}) rotate(-90)"`)}
  ${ticks
    .map((tick, index) =>
      label(place(ticks.length < 2 ? 0.5 : index / (ticks.length - 1), 0)[0], 188, tick, 'class="small"'),
    )
    .join('')}`

export function curves(across: string, up: string, ticks: readonly string[], lines: readonly Curve[]): string {
  const drawn = lines.map(({ at, soft, ...line }) => {
    const points = Array.from({ length: 61 }, (_, index) => place(index / 60, at(index / 60)).join(' '))
    const text = line.label && line.labelAt ? label(...place(...line.labelAt), line.label, 'class="name"') : ''
    return `<path d="M${points.join('L')}" class="curve${soft ? ' soft' : ''}"/>${text}`
  })
  return axes(across, up, ticks) + drawn.join('')
}

export function bars(up: string, values: readonly (readonly [name: string, value: number])[]): string {
  const highest = Math.max(...values.map(([, value]) => value))
  const step = (frame.right - frame.left) / values.length
  const drawn = values.map(([name, value], index) => {
    const height = round((value / highest) * 130)
    const x = round(frame.left + index * step + step * 0.2)
    const middle = round(x + step * 0.3)
    return `<rect x="${x}" y="${frame.bottom - height}" width="${round(step * 0.6)}" height="${height}" rx="4" class="fill"/>
      ${label(middle, frame.bottom - height - 5, String(value), 'class="small"')}${label(middle, 190, name, 'class="small"')}`
  })
  return axes('', up, []) + drawn.join('')
}

/** A bump around a point, as wide as told. */
export const bump = (x: number, middle: number, width: number) => Math.exp(-(((x - middle) / width) ** 2))
