/** Reads a number that the art writes as an attribute. */
export const numberOf = (element: Element, name: string, fallback = 0) => Number(element.getAttribute(name) ?? fallback)

export function pathOf(shape: Element) {
  if (shape.tagName === 'path') return new Path2D(shape.getAttribute('d')!)
  const path = new Path2D()
  const at = (name: string) => numberOf(shape, name)
  if (shape.tagName === 'rect') path.roundRect(at('x'), at('y'), at('width'), at('height'), at('rx'))
  else if (shape.tagName === 'circle') path.arc(at('cx'), at('cy'), at('r'), 0, 2 * Math.PI)
  else if (shape.tagName === 'ellipse') path.ellipse(at('cx'), at('cy'), at('rx'), at('ry'), 0, 0, 2 * Math.PI)
  else throw new Error(`Cannot paint a ${shape.tagName}`)
  return path
}

const pathBounds = new Map<string, DOMRect>()

/** Returns the box around a shape, in which its gradient is spread. */
export function boundsOf(shape: SVGGeometryElement) {
  const at = (name: string) => numberOf(shape, name)
  if (shape.tagName === 'rect') return new DOMRect(at('x'), at('y'), at('width'), at('height'))
  if (shape.tagName !== 'path') {
    const [rx, ry] = shape.tagName === 'circle' ? [at('r'), at('r')] : [at('rx'), at('ry')]
    return new DOMRect(at('cx') - rx, at('cy') - ry, 2 * rx, 2 * ry)
  }
  const outline = shape.getAttribute('d')!
  const bounds = pathBounds.get(outline) ?? measurePath(shape)
  pathBounds.set(outline, bounds)
  return bounds
}

/** The browser tells the bounds only of what it has laid out, so this walks along the outline. */
function measurePath(path: SVGGeometryElement) {
  const steps = 64
  const length = path.getTotalLength()
  const points = Array.from({ length: steps + 1 }, (_, step) => path.getPointAtLength((step / steps) * length))
  const xs = points.map(({ x }) => x)
  const ys = points.map(({ y }) => y)
  const [left, top] = [Math.min(...xs), Math.min(...ys)]
  return new DOMRect(left, top, Math.max(...xs) - left, Math.max(...ys) - top)
}
