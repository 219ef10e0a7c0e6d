import { definitionOf, fillShape, gradientIn } from './svgFills'
import { boundsOf, numberOf, pathOf } from './svgShapes'

// Paints the avatar's art on a canvas. The browser can do it too, but it opens a document for each drawing, and so takes a
// cheap phone four times as long. Only what the art uses is known here, which a test checks.

type Context = CanvasRenderingContext2D

/** What a group hands down to its shapes. */
const handedDown = [
  'fill',
  'fill-opacity',
  'stroke',
  'stroke-dasharray',
  'stroke-linecap',
  'stroke-linejoin',
  'stroke-opacity',
  'stroke-width',
] as const
type Look = Partial<Record<(typeof handedDown)[number], string>>

const definitions = new Set(['defs', 'clipPath', 'linearGradient', 'radialGradient'])

/** Without `willReadFrequently` the graphics processor would paint, and each reading back would wait for it. */
export const newContext = () => document.createElement('canvas').getContext('2d', { willReadFrequently: true })!

/** Setting the size of a canvas clears it and resets everything else. */
export const clearCanvas = ({ canvas }: Context, { width, height }: { width: number; height: number }) =>
  Object.assign(canvas, { width, height })

/** Paints the drawing so that its view box fills the canvas. The drawing has to be in the document, but may be hidden. */
export function paintSvg(context: Context, svg: SVGSVGElement) {
  enterViewBox(context, svg, context.canvas)
  for (const child of svg.children) paintElement(context, child as SVGGraphicsElement, {})
}

function enterViewBox(context: Context, svg: SVGSVGElement, size: { width: number; height: number }) {
  const { x, y, width, height } = svg.viewBox.baseVal
  context.scale(size.width / width, size.height / height)
  context.translate(-x, -y)
}

function paintElement(context: Context, element: SVGGraphicsElement, above: Look) {
  if (definitions.has(element.tagName)) return
  const { opacity, transform } = atRest(element)
  if (opacity === 0) return
  const look = { ...above }
  for (const name of handedDown) look[name] = element.getAttribute(name) ?? look[name]

  context.save()
  if (transform) context.transform(transform.a, transform.b, transform.c, transform.d, transform.e, transform.f)
  const clip = definitionOf(element.getAttribute('clip-path'))
  if (clip) context.clip(joinPaths([...clip.children].map(pathOf)))
  if (element instanceof SVGSVGElement) {
    context.translate(numberOf(element, 'x'), numberOf(element, 'y'))
    enterViewBox(context, element, { width: numberOf(element, 'width'), height: numberOf(element, 'height') })
  }
  if (element instanceof SVGSVGElement || element.tagName === 'g') paintGroup(context, element, look, opacity)
  else {
    context.globalAlpha *= opacity
    if (element.tagName === 'text') paintText(context, element, look)
    else paintShape(context, element as SVGGeometryElement, look)
  }
  context.restore()
}

function joinPaths(paths: Path2D[]) {
  const joined = new Path2D()
  for (const path of paths) joined.addPath(path)
  return joined
}

interface AtRest {
  opacity: number
  transform: DOMMatrix | null
}

const styled = new Map<string, AtRest>()

/** Returns how an element is placed while nothing moves. For those that can move, the style sheets say so. */
function atRest(element: SVGGraphicsElement): AtRest {
  const matrix = element.hasAttribute('transform') ? element.transform.baseVal.consolidate()?.matrix : null
  const own = { opacity: numberOf(element, 'opacity', 1), transform: matrix ? DOMMatrix.fromMatrix(matrix) : null }
  if (!element.hasAttribute('class') && !element.hasAttribute('style')) return own

  const key = ['class', 'style', 'opacity', 'transform'].map(name => element.getAttribute(name)).join('|')
  const known = styled.get(key)
  if (known) return known
  const { opacity, transform } = getComputedStyle(element)
  const rest = { opacity: Number(opacity), transform: transform === 'none' ? own.transform : new DOMMatrix(transform) }
  styled.set(key, rest)
  return rest
}

/** Canvases for translucent groups. They are kept, because a new one takes longer than painting a whole scene. */
const freeLayers: Context[] = []

function paintGroup(context: Context, group: Element, look: Look, opacity: number) {
  const paintInto = (target: Context) => {
    for (const child of group.children) paintElement(target, child as SVGGraphicsElement, look)
  }
  if (opacity === 1) return paintInto(context)
  // The group fades as a whole, so that its parts don't show through each other.
  const layer = freeLayers.pop() ?? newContext()
  clearCanvas(layer, context.canvas)
  layer.setTransform(context.getTransform())
  paintInto(layer)
  context.resetTransform()
  context.globalAlpha *= opacity
  context.drawImage(layer.canvas, 0, 0)
  freeLayers.push(layer)
}

function paintText(context: Context, text: Element, look: Look) {
  const { fontFamily } = getComputedStyle(text)
  context.font = `${text.getAttribute('font-weight')} ${text.getAttribute('font-size')}px ${fontFamily}`
  context.direction = 'rtl'
  context.textAlign = 'center'
  context.fillStyle = look.fill!
  context.fillText(text.textContent, numberOf(text, 'x'), numberOf(text, 'y'))
}

function paintShape(context: Context, shape: SVGGeometryElement, look: Look) {
  const { fill = '#000', stroke = 'none' } = look
  const path = pathOf(shape)
  const alpha = context.globalAlpha
  if (fill !== 'none') {
    context.globalAlpha = alpha * Number(look['fill-opacity'] ?? 1)
    fillShape(context, shape, path, fill)
  }
  if (stroke !== 'none') {
    const gradient = definitionOf(stroke)
    context.globalAlpha = alpha * Number(look['stroke-opacity'] ?? 1)
    context.strokeStyle = gradient ? gradientIn(context, boundsOf(shape), gradient) : stroke
    context.lineWidth = Number(look['stroke-width'] ?? 1)
    context.lineCap = (look['stroke-linecap'] ?? 'butt') as CanvasLineCap
    context.lineJoin = (look['stroke-linejoin'] ?? 'miter') as CanvasLineJoin
    context.setLineDash(look['stroke-dasharray']?.split(' ').map(Number) ?? [])
    context.stroke(path)
  }
}
