/*
 * Checks the conversion between the viewer's annotations and stored marks in both directions, and
 * the kind under which a mark is listed. The helpers build an annotation from a few fields and
 * turn it into a mark for a page of 600 by 800.
 */
import { expect, test } from 'vitest'
import type { PageMark } from '@/study/marks/pageMark'
import { type Annotation, toAnnotation, toMarkListItem, toPageMark } from './annotationRecord'

const size = { width: 600, height: 800 }
const rect = { origin: { x: 60, y: 80 }, size: { width: 300, height: 400 } }
/**
 * The creation time of 5000 differs from the 9000 passed as the time of the change, so a mix-up of
 * the two would show.
 */
const annotationOf = (more: object) =>
  ({ id: 'a', pageIndex: 2, rect, created: new Date(5000), ...more }) as unknown as Annotation
const markOf = (more: object) => toPageMark(annotationOf(more), { bookId: 'bio', resourceId: 'v1' }, size, 9000)!

// Text under a squiggly line becomes the trimmed quote, while a callout keeps its text as
// contents. Known colours get a name whatever their letter case, and others stay as they are.
test.each([
  [
    { type: 11, color: '#fbbf24', contents: ' یاخته ' },
    { kind: 'squiggly', color: 'amber', quote: 'یاخته', contents: '' },
    'underline',
  ],
  [{ type: 15, intent: 'InkHighlight', color: '#123456' }, { kind: 'marker', color: '#123456' }, 'ink'],
  [{ type: 5, color: 'transparent', strokeColor: '#38BDF8' }, { kind: 'rect', color: 'sky' }, 'shape'],
  [{ type: 4, lineEndings: { start: 0, end: 0 } }, { kind: 'line', color: '' }, 'shape'],
  [{ type: 4, lineEndings: { start: 0, end: 4 } }, { kind: 'arrow' }, 'shape'],
  [{ type: 3, intent: 'FreeTextCallout', contents: 'مهم' }, { kind: 'callout', quote: '', contents: 'مهم' }, 'note'],
])('%j is stored as %j and listed as %s', (annotation, mark, listKind) => {
  expect(markOf(annotation)).toMatchObject({ ...mark, page: 3, createdAt: 5000, updatedAt: 9000 })
  expect(toMarkListItem(annotationOf(annotation))?.kind).toBe(listKind)
})

test('a stored mark comes back as it was, and is rescaled for a page of another size', () => {
  const callout = {
    type: 3,
    fontSize: 14,
    calloutLine: [{ x: 6, y: 8 }],
    rectangleDifferences: { left: 6, top: 8, right: 0, bottom: 0 },
  }
  const mark = markOf(callout)
  // A difference of 0.3 in width counts as the same page, so nothing is rescaled.
  expect(toAnnotation(mark, { width: 600.3, height: 800 })).toEqual(annotationOf(callout))
  // Widths double (1200 / 600) and heights halve (400 / 800), so x goes from 60 to 120 and y from
  // 80 to 40. The font size stays.
  expect(toAnnotation(mark, { width: 1200, height: 400 })).toMatchObject({
    fontSize: 14,
    rect: { origin: { x: 120, y: 40 }, size: { width: 600, height: 200 } },
    calloutLine: [{ x: 12, y: 4 }],
    rectangleDifferences: { left: 12, top: 4 },
  })
})

test.each<[string, PageMark['geometry']]>([
  ['a later version', { ...markOf({ type: 5 }).geometry, v: 2 }],
  ['no record', { v: 1, w: 1, h: 1 }],
  ['ink without strokes', markOf({ type: 15 }).geometry],
])('a mark with %s is not drawn', (_, geometry) => {
  // Null lets the bridge skip such a mark and still show the others.
  expect(toAnnotation({ ...markOf({ type: 5 }), geometry }, size)).toBeNull()
})

test('a very long stroke is thinned until it fits, and keeps both of its ends', () => {
  const points = Array.from({ length: 10_000 }, (_, index) => ({ x: index, y: 1 }))
  const { object } = markOf({ type: 15, inkList: [{ points }] }).geometry
  const kept = object.inkList![0]!.points
  // Every fourth point from 0 to 9996 makes 2500, and the last point, 9999, is one more.
  expect(kept.length).toBe(2501)
  expect([kept[0], kept.at(-1)]).toEqual([points[0], points.at(-1)])
})
