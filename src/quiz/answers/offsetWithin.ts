interface Box {
  left: number
  top: number
  width: number
  height: number
}

/** Returns where an element stands in its container, or null if the container doesn't hold it. */
export function offsetWithin(element: HTMLElement | null | undefined, container: HTMLElement): Box | null {
  if (!element) return null
  const box = { left: 0, top: 0, width: element.offsetWidth, height: element.offsetHeight }
  for (let part: Element | null = element; part !== container; part = part.offsetParent) {
    if (!(part instanceof HTMLElement)) return null
    box.left += part.offsetLeft
    box.top += part.offsetTop
  }
  return box
}

/** The path from the left edge of a term to the near edge of its partner, which stands beside it. */
export function curveBetween(term: Box, partner: Box) {
  const fromX = term.left
  const fromY = term.top + term.height / 2
  const toX = partner.left < term.left ? partner.left + partner.width : partner.left
  const toY = partner.top + partner.height / 2
  const middle = (fromX + toX) / 2
  return `M${fromX} ${fromY}C${middle} ${fromY} ${middle} ${toY} ${toX} ${toY}`
}
