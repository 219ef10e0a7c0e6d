import { boundingRect, PdfAnnotationSubtype, type PdfInkAnnoObject, type Position } from '@embedpdf/models'
import type { AnnotationCapability, AnnotationTool } from '@embedpdf/plugin-annotation'
import type { EmbedPdfPointerEvent } from '@embedpdf/plugin-interaction-manager'
import { clamp } from '@/core/clamp'
import { randomId } from '@/core/randomId'

// The package's pens collect strokes in memory until the student pauses, and only then make a mark of them. Whatever is
// written last is lost when the app ends, and a piece of writing that begins with a dot is dropped whole. Here every
// stroke is a mark at once, and one that follows quickly is added to the mark before it, so that a word is still one
// mark.

const sameWordMs = 1000
/** A press that moves less than this many screen pixels is a tap. */
const tapSlop = 4

type PenHandler = NonNullable<AnnotationTool<PdfInkAnnoObject>['pointerHandler']>
type ShapeHandler = NonNullable<AnnotationTool['pointerHandler']>
type Tap = Parameters<NonNullable<ReturnType<ShapeHandler['create']>['onClick']>>

export function improvePens(annotations: AnnotationCapability) {
  for (const id of ['ink', 'inkHighlighter']) {
    const tool = annotations.getTool(id) as AnnotationTool<PdfInkAnnoObject>
    annotations.addTool({ ...tool, pointerHandler: improvedPen(tool.pointerHandler!, annotations) })
  }
  for (const id of ['polyline', 'polygon']) {
    const tool = annotations.getTool(id) as AnnotationTool
    annotations.addTool({ ...tool, pointerHandler: keptShape(tool.pointerHandler!) })
  }
}

/**
 * The corners are tapped one by one until a double tap ends the shape. Putting the tool away ends it as well. The viewer
 * makes new handlers whenever the page is zoomed or comes back into view, so the taps are kept and repeated to those.
 */
function keptShape(shape: ShapeHandler): ShapeHandler {
  const unfinished = new Map<number, { taps: Tap[]; finish: () => void }>()
  return {
    ...shape,
    create(context) {
      const { pageIndex } = context
      const handlers = shape.create({
        ...context,
        onCommit(...mark) {
          unfinished.delete(pageIndex)
          context.onCommit(...mark)
        },
      })
      const tapsSoFar = () => unfinished.get(pageIndex)?.taps ?? []

      function onClick(...tap: Tap) {
        unfinished.set(pageIndex, { taps: [...tapsSoFar(), tap], finish: () => handlers.onDoubleClick?.(...tap) })
        handlers.onClick?.(...tap)
      }

      const earlierTaps = tapsSoFar()
      unfinished.delete(pageIndex)
      for (const tap of earlierTaps) onClick(...tap)

      return {
        ...handlers,
        onClick,
        // Two fingers that move the page cancel the press of the first one. The corners stay.
        onPointerCancel() {
          const lastTap = tapsSoFar().at(-1)
          if (lastTap) handlers.onPointerMove?.(...lastTap)
        },
        onHandlerActiveEnd() {
          for (const { finish } of [...unfinished.values()]) finish()
          unfinished.clear()
        },
      }
    },
  }
}

const improvedPen = (pen: PenHandler, annotations: AnnotationCapability): PenHandler => ({
  annotationType: pen.annotationType,
  create(context) {
    const { pageIndex, scale } = context
    let lastMark = { id: '', endedAt: 0 }
    let press: { at: Position; event: EmbedPdfPointerEvent; isTap: boolean } | null = null
    let continuesWord = false
    let hasSelected = false

    const inkOnPage = () =>
      annotations
        .getAnnotations({ pageIndex })
        .flatMap(({ object }) => (object.type === PdfAnnotationSubtype.INK ? [object] : []))

    function addStroke(stroke: PdfInkAnnoObject) {
      const word = continuesWord
        ? inkOnPage().find(ink => ink.id === lastMark.id && looksAlike(ink, stroke))
        : undefined
      lastMark = { id: (word ?? stroke).id, endedAt: performance.now() }
      if (!word) return context.onCommit(stroke)
      const rect = boundingRect([word.rect, stroke.rect])!
      annotations.updateAnnotation(pageIndex, word.id, { rect, inkList: [...word.inkList, ...stroke.inkList] })
    }

    let drawn: Parameters<typeof context.onPreview>[0] = null
    const handlers = pen.create({
      ...context,
      onCommit: addStroke,
      onPreview(preview) {
        drawn = preview
        context.onPreview(preview)
      },
    })
    return {
      onPointerDown(at, event, mode) {
        press = { at, event, isTap: true }
        continuesWord = performance.now() - lastMark.endedAt < sameWordMs
        handlers.onPointerDown?.(at, event, mode)
      },
      onPointerMove(at, event, mode) {
        if (press && distance(at, press.at) * scale >= tapSlop) press.isTap = false
        handlers.onPointerMove?.(at, event, mode)
      },
      onPointerUp(at, event, mode) {
        if (!press) return
        const { isTap } = press
        const endsSelection = hasSelected
        press = null
        // Marks take no presses while a pen is in use, or nothing could be written next to them. So it is decided here
        // whether a tap selects a stroke, puts the selection away or makes a dot.
        const tapped = isTap && !continuesWord ? inkOnPage().findLast(ink => touches(ink, at, scale)) : undefined
        hasSelected = tapped !== undefined
        if (tapped) annotations.selectAnnotation(pageIndex, tapped.id)
        if (tapped || (isTap && endsSelection)) return handlers.onPointerCancel?.(at, event, mode)
        // A stroke needs two points to be kept and drawn.
        if (isTap) handlers.onPointerMove?.({ x: at.x + 0.1, y: at.y }, event, mode)
        handlers.onPointerUp?.(at, event, mode)
      },
      onPointerCancel(at, event, mode) {
        press = null
        handlers.onPointerCancel?.(at, event, mode)
      },
      // The Back button can put the pen away in the middle of a stroke. The package would make its mark a moment later,
      // when the reader may be gone.
      onHandlerActiveEnd(mode) {
        if (!press) return
        const { at, event, isTap } = press
        press = null
        handlers.onPointerUp?.(at, event, mode)
        const stroke = drawn?.data as PdfInkAnnoObject | undefined
        if (stroke && !isTap) addStroke({ ...stroke, pageIndex, id: randomId(), created: new Date() })
        handlers.onPointerCancel?.(at, event, mode)
      },
    }
  },
})

const looksAlike = (one: PdfInkAnnoObject, other: PdfInkAnnoObject) =>
  one.strokeColor === other.strokeColor && one.strokeWidth === other.strokeWidth

const distance = (one: Position, other: Position) => Math.hypot(one.x - other.x, one.y - other.y)

function touches({ inkList, strokeWidth }: PdfInkAnnoObject, at: Position, scale: number) {
  const reach = strokeWidth / 2 + tapSlop / scale
  return inkList.some(({ points }) =>
    points.some((point, index) => distanceToLine(at, points[index - 1] ?? point, point) <= reach),
  )
}

function distanceToLine(at: Position, from: Position, to: Position) {
  const dx = to.x - from.x
  const dy = to.y - from.y
  const along = clamp(((at.x - from.x) * dx + (at.y - from.y) * dy) / (dx * dx + dy * dy || 1))
  return distance(at, { x: from.x + along * dx, y: from.y + along * dy })
}
