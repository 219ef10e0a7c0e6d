import { boundsOf, numberOf, pathOf } from './svgShapes'

type Context = CanvasRenderingContext2D

/** Finds the element that `url(#id)` names. */
export function definitionOf(value: string | null | undefined) {
  const id = value?.match(/^url\(#(.+)\)$/)?.[1]
  return id ? document.getElementById(id) : null
}

/** Fills the shape, whose path this is, with a colour, a gradient or a pattern. */
export function fillShape(context: Context, shape: SVGGeometryElement, path: Path2D, fill: string) {
  const definition = definitionOf(fill)
  if (definition?.tagName === 'pattern') return fillWithPattern(context, shape, path, definition)
  if (definition) return fillWithGradient(context, shape, path, definition)
  context.fillStyle = fill
  context.fill(path)
}

/** A gradient is stretched together with its shape, so both are drawn in a unit square that is stretched. */
function fillWithGradient(context: Context, shape: SVGGeometryElement, path: Path2D, gradient: Element) {
  const { x, y, width, height } = boundsOf(shape)
  const inSquare = new Path2D()
  inSquare.addPath(path, new DOMMatrix([width, 0, 0, height, x, y]).inverse())
  context.save()
  context.transform(width, 0, 0, height, x, y)
  context.fillStyle = gradientIn(context, new DOMRect(0, 0, 1, 1), gradient)
  context.fill(inSquare)
  context.restore()
}

/** Repeats each piece as one path: a wall has hundreds of dots. */
function fillWithPattern(context: Context, shape: SVGGeometryElement, path: Path2D, pattern: Element) {
  const stepX = numberOf(pattern, 'width')
  const stepY = numberOf(pattern, 'height')
  const { left, top, right, bottom } = boundsOf(shape)
  context.save()
  context.clip(path)
  for (const piece of pattern.children) {
    const one = pathOf(piece)
    const all = new Path2D()
    for (let x = Math.floor(left / stepX) * stepX; x < right; x += stepX) {
      for (let y = Math.floor(top / stepY) * stepY; y < bottom; y += stepY) all.addPath(one, { e: x, f: y })
    }
    context.globalAlpha *= numberOf(piece, 'fill-opacity', 1)
    context.fillStyle = piece.getAttribute('fill')!
    context.fill(all)
  }
  context.restore()
}

/** Returns the gradient as it is spread in a box. */
export function gradientIn(context: Context, { x, y, width, height }: DOMRect, definition: Element) {
  const across = (name: string, fallback: number) => x + width * numberOf(definition, name, fallback)
  const down = (name: string, fallback: number) => y + height * numberOf(definition, name, fallback)
  const middle = [across('cx', 0.5), down('cy', 0.5)] as const
  const gradient =
    definition.tagName === 'radialGradient'
      ? context.createRadialGradient(...middle, 0, ...middle, width * numberOf(definition, 'r', 0.5))
      : context.createLinearGradient(across('x1', 0), down('y1', 0), across('x2', 1), down('y2', 0))
  for (const stop of definition.children) {
    const color = withAlpha(stop.getAttribute('stop-color') ?? '#000', numberOf(stop, 'stop-opacity', 1))
    gradient.addColorStop(numberOf(stop, 'offset'), color)
  }
  return gradient
}

/** Takes #RGB or #RRGGBB. */
function withAlpha(color: string, alpha: number) {
  const long = color.length === 4 ? color.replace(/\w/g, '$&$&') : color
  const byte = Math.round(255 * alpha)
  return long + byte.toString(16).padStart(2, '0')
}
