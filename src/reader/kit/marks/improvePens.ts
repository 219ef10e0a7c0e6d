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
/** Somebody who writes on without a pause begins a new mark here, because very long ones are stored with fewer points. */
const longestWord = 600
/** A press that moves less than this many screen pixels is a tap. */
const tapSlop = 4
/** The first of two fingers that zoom the page moves less than this before the other one is down. */
const strokeSlop = 40

type PenHandler = NonNullable<AnnotationTool<PdfInkAnnoObject>['pointerHandler']>
type ShapeHandler = NonNullable<AnnotationTool['pointerHandler']>
type Tap = Parameters<NonNullable<ReturnType<ShapeHandler['create']>['onClick']>>

/** `forgetEdits` takes a mark out of the history. */
export function improvePens(annotations: AnnotationCapability, forgetEdits: (id: string) => void) {
  function removeUnfinished(id: string, pageIndex: number) {
    annotations.deleteAnnotation(pageIndex, id)
    forgetEdits(id)
  }

  for (const id of ['ink', 'inkHighlighter']) {
    const tool = annotations.getTool(id) as AnnotationTool<PdfInkAnnoObject>
    annotations.addTool({ ...tool, pointerHandler: improvedPen(tool.pointerHandler!, annotations) })
  }
  for (const id of ['polyline', 'polygon']) {
    const tool = annotations.getTool(id) as AnnotationTool
    annotations.addTool({ ...tool, pointerHandler: keptShape(tool.pointerHandler!, removeUnfinished) })
  }
}

interface UnfinishedShape {
  taps: Tap[]
  finish: () => void
  drawAgain: () => void
}

/**
 * The corners are tapped one by one until a double tap ends the shape. Putting the tool away ends it as well. The viewer
 * makes new handlers whenever the page is zoomed or comes back into view, so the taps are kept and repeated to those.
 */
function keptShape(shape: ShapeHandler, removeUnfinished: (id: string, pageIndex: number) => void): ShapeHandler {
  const unfinished = new Map<number, UnfinishedShape>()

  // A phone may end a hidden app. So the shape is a mark until the student is back and draws on.
  const marksWhileHidden = new Map<string, number>()
  function onVisibilityChange() {
    const shapes = [...unfinished.values()]
    if (document.visibilityState === 'hidden') {
      for (const { finish } of shapes) finish()
    } else {
      for (const [id, pageIndex] of marksWhileHidden) removeUnfinished(id, pageIndex)
      marksWhileHidden.clear()
      for (const { drawAgain } of shapes) drawAgain()
    }
  }

  return {
    ...shape,
    create(context) {
      const { pageIndex } = context
      const handlers = shape.create({
        ...context,
        onCommit(mark, ...rest) {
          if (document.visibilityState === 'hidden') marksWhileHidden.set(mark.id, pageIndex)
          else unfinished.delete(pageIndex)
          context.onCommit(mark, ...rest)
        },
      })
      const tapsSoFar = () => unfinished.get(pageIndex)?.taps ?? []

      function onClick(...tap: Tap) {
        unfinished.set(pageIndex, {
          taps: [...tapsSoFar(), tap],
          finish: () => handlers.onDoubleClick?.(...tap),
          drawAgain() {
            handlers.onPointerCancel?.(...tap)
            repeatTaps()
          },
        })
        // The bridge to the marks store keeps a copy of new marks when the page is hidden, so this has to come first.
        window.addEventListener('visibilitychange', onVisibilityChange, true)
        handlers.onClick?.(...tap)
      }

      function repeatTaps() {
        const taps = tapsSoFar()
        unfinished.delete(pageIndex)
        for (const tap of taps) onClick(...tap)
      }
      repeatTaps()

      return {
        ...handlers,
        onClick,
        // Two fingers that move the page cancel the press of the first one. The corners stay.
        onPointerCancel() {
          const lastTap = tapsSoFar().at(-1)
          if (lastTap) handlers.onPointerMove?.(...lastTap)
        },
        onHandlerActiveEnd() {
          window.removeEventListener('visibilitychange', onVisibilityChange, true)
          marksWhileHidden.clear()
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
    let press: { at: Position; event: EmbedPdfPointerEvent; reach: number } | null = null
    let continuesWord = false
    let hasSelected = false

    const inkOnPage = () =>
      annotations
        .getAnnotations({ pageIndex })
        .flatMap(({ object }) => (object.type === PdfAnnotationSubtype.INK ? [object] : []))

    function addStroke(stroke: PdfInkAnnoObject) {
      const word = continuesWord
        ? inkOnPage().find(
            ink => ink.id === lastMark.id && looksAlike(ink, stroke) && countPoints(ink, stroke) <= longestWord,
          )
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

    /** The package would make its mark a moment later, when the reader may be gone or another stroke has begun. */
    function endStroke(at: Position, event: EmbedPdfPointerEvent, mode: string) {
      handlers.onPointerUp?.(at, event, mode)
      const stroke = drawn?.data as PdfInkAnnoObject | undefined
      if (stroke) addStroke({ ...stroke, pageIndex, id: randomId(), created: new Date() })
      handlers.onPointerCancel?.(at, event, mode)
    }

    return {
      onPointerDown(at, event, mode) {
        press = { at, event, reach: 0 }
        continuesWord = performance.now() - lastMark.endedAt < sameWordMs
        handlers.onPointerDown?.(at, event, mode)
      },
      onPointerMove(at, event, mode) {
        if (press) press.reach = Math.max(press.reach, distance(at, press.at) * scale)
        handlers.onPointerMove?.(at, event, mode)
      },
      onPointerUp(at, event, mode) {
        if (!press) return
        const isTap = press.reach < tapSlop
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
        endStroke(at, event, mode)
      },
      // A call that comes in cancels the stroke, and so does a hand that touches the page while it writes.
      onPointerCancel(at, event, mode) {
        const isStroke = press && press.reach >= strokeSlop
        press = null
        if (isStroke) endStroke(at, event, mode)
        else handlers.onPointerCancel?.(at, event, mode)
      },
      // The Back button can put the pen away in the middle of a stroke.
      onHandlerActiveEnd(mode) {
        if (!press) return
        const { at, event, reach } = press
        press = null
        if (reach >= tapSlop) endStroke(at, event, mode)
        else handlers.onPointerCancel?.(at, event, mode)
      },
    }
  },
})

const looksAlike = (one: PdfInkAnnoObject, other: PdfInkAnnoObject) =>
  one.strokeColor === other.strokeColor && one.strokeWidth === other.strokeWidth

const countPoints = (...inks: PdfInkAnnoObject[]) =>
  inks.flatMap(({ inkList }) => inkList).reduce((sum, { points }) => sum + points.length, 0)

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
