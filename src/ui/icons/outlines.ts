// Outlines as path data, so that most icons are one path.

export const circle = (x: number, y: number, r: number) =>
  `M${x - r} ${y}a${r} ${r} 0 1 1 ${2 * r} 0a${r} ${r} 0 1 1 ${-2 * r} 0Z`

export const box = (x: number, y: number, width: number, height: number, r: number) => {
  const across = width - 2 * r
  const down = height - 2 * r
  const corner = (dx: number, dy: number) => `a${r} ${r} 0 0 1 ${dx} ${dy}`
  return `M${x + r} ${y}h${across}${corner(r, r)}v${down}${corner(-r, r)}h${-across}${corner(-r, -r)}v${-down}${corner(r, -r)}Z`
}

/** A point as wide as the line. */
export const dot = (x: number, y: number) => `M${x} ${y}h.01`

/** A star with five points; the line's round joins soften it. */
export const star = (x: number, y: number, r: number) => {
  const points = Array.from({ length: 10 }, (_, index) => {
    const reach = index % 2 ? r * 0.5 : r
    const angle = (index * Math.PI) / 5
    return `${(x + reach * Math.sin(angle)).toFixed(2)} ${(y - reach * Math.cos(angle)).toFixed(2)}`
  })
  return `M${points.join('L')}Z`
}
