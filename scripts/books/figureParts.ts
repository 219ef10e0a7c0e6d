import { label } from './charts'

// What the figures are drawn with, on a field of 400 by 210. Classes take the book's colours: fill, tint, light, line.

export type Drawings = Record<string, () => string>

export const circle = (x: number, y: number, r: number, kind: string) =>
  `<circle cx="${x}" cy="${y}" r="${r}" class="${kind}"/>`
export const box = (x: number, y: number, width: number, height: number, kind: string, corner = 0) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${corner}" class="${kind}"/>`
export const shape = (path: string, kind: string) => `<path d="${path}" class="${kind}"/>`
export const times = (count: number, draw: (index: number) => string) =>
  Array.from({ length: count }, (_, i) => draw(i)).join('')
export const pointer = (fromX: number, fromY: number, toX: number, toY: number) =>
  `<path d="M${fromX} ${fromY}L${toX} ${toY}" class="thin"/>`
export const arrow = (path: string) => `<path d="${path}" class="arrow" marker-end="url(#tip)"/>`

/** A name with a line that leads from it to what it names. */
export const callout = (x: number, y: number, text: string, toX: number, toY: number) => {
  const [across, down] = [toX - x, toY - y]
  const isBeside = Math.abs(across) > 1.5 * Math.abs(down)
  const [fromX, fromY] = isBeside
    ? [x + Math.sign(across) * (text.length * 3 + 6), y - 4]
    : [x, y + (down > 0 ? 6 : -14)]
  return label(x, y, text) + pointer(fromX, fromY, toX, toY)
}

export const pill = (x: number, y: number, width: number, text: string) =>
  box(x - width / 2, y - 19, width, 38, 'fill', 19) + label(x, y + 5, text, 'class="pale"')

/** Steps that follow each other from right to left, each with a few words under it. */
export const chain = (steps: readonly (readonly [name: string, ...notes: string[]])[]) => {
  const step = 400 / steps.length
  return steps
    .map(([name, ...notes], index) => {
      const x = 400 - (index + 0.5) * step
      const lines = notes.map((note, line) => label(x, 126 + line * 19, note, 'class="small"'))
      return pill(x, 80, step - 24, name) + lines.join('') + (index ? arrow(`M${x + step / 2 + 9} 80h-17`) : '')
    })
    .join('')
}
