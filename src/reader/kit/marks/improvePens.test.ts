import type { PdfInkAnnoObject, Position } from '@embedpdf/models'
import type { AnnotationCapability } from '@embedpdf/plugin-annotation'
import { expect, test } from 'vitest'
import { improvePens } from './improvePens'

/**
 * Strokes are joined only to marks whose type is `PdfAnnotationSubtype.INK`, so this has to equal
 * it.
 */
const ink = 15

type Pen = Record<'onPointerDown' | 'onPointerMove' | 'onPointerUp', (at: Position) => void>

/** A page whose pen draws what it is told to, with the marks that come of it. */
function openPage() {
  const marks: PdfInkAnnoObject[] = []
  let points: Position[] = []
  const packagePen = {
    create: ({ onPreview }: { onPreview: (preview: unknown) => void }) => ({
      // Each press needs a fresh array, since finished marks still hold the previous one.
      onPointerDown: (at: Position) => (points = [at]),
      onPointerMove: (at: Position) => points.push(at),
      onPointerUp: () =>
        onPreview({
          data: { type: ink, rect: { origin: points[0], size: { width: 9, height: 9 } }, inkList: [{ points }] },
        }),
      onPointerCancel: () => onPreview(null),
    }),
  }
  const tools: Record<string, { pointerHandler: { create: (context: object) => Pen } }> = {}
  improvePens(
    {
      getTool: (id: string) => ({ id, pointerHandler: packagePen }),
      addTool: (tool: (typeof tools)[string] & { id: string }) => (tools[tool.id] = tool),
      getAnnotations: () => marks.map(object => ({ object })),
      updateAnnotation: (_: number, id: string, patch: object) =>
        Object.assign(marks.find(mark => mark.id === id)!, patch),
    } as unknown as AnnotationCapability,
    () => {},
  )
  const pen = tools.ink!.pointerHandler.create({
    pageIndex: 0,
    scale: 1,
    onCommit: (mark: PdfInkAnnoObject) => marks.push(mark),
    onPreview() {},
  })
  return { marks, pen }
}

test('quick strokes are one mark, but handwriting without a pause never becomes too long to be stored whole', () => {
  const { marks, pen } = openPage()
  const write = (strokes: number) => {
    for (let stroke = 0; stroke < strokes; stroke++) {
      pen.onPointerDown({ x: 0, y: 0 })
      for (let x = 1; x < 20; x++) pen.onPointerMove({ x, y: 0 })
      pen.onPointerUp({ x: 19, y: 0 })
    }
  }
  // The press and 19 moves give 20 points a stroke, so 8 strokes make 160 and stay below the limit
  // of 600.
  write(8)
  expect(marks.map(mark => mark.inkList.length)).toEqual([8])
  // These go on filling the first mark: 30 strokes reach exactly 600 points, and the next begins a
  // new mark.
  write(92)
  expect(marks.map(mark => mark.inkList.length)).toEqual([30, 30, 30, 10])
})
