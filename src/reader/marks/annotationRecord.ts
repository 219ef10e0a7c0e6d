import { z } from 'zod'
import { formatPersianDayMonth } from '@/core/format/times'
import { type MarkKind, type PageMark, textMarkupKinds } from '@/study/marks/pageMark'
import { findNoteColor, type NoteColor } from '../state/noteColors'
import type { MarkLook } from '../state/toolStyle'

// A mark on an open page is an annotation of the viewer, and a stored mark holds a copy of that annotation's record.
// Other devices draw from the copy, so its layout must not change. Places and sizes in it are in page units.

export interface Size {
  width: number
  height: number
}

interface InkStroke {
  points: { x: number; y: number }[]
}

/** The parts of an annotation that the reader looks at. All other parts are carried along as they are. */
export interface Annotation extends MarkLook {
  id: string
  pageIndex: number
  /** The number of the PDF subtype. */
  type: number
  intent?: string
  contents?: string
  created?: Date
  modified?: Date
  lineEndings?: { start: number; end: number }
  inkList?: InkStroke[]
}

const kindsBySubtype: Record<number, MarkKind> = {
  1: 'note',
  3: 'freetext',
  4: 'line',
  5: 'rect',
  6: 'ellipse',
  7: 'polygon',
  8: 'polyline',
  9: 'highlight',
  10: 'underline',
  11: 'squiggly',
  12: 'strikeout',
  15: 'ink',
}

/** Returns null for an annotation that is no mark. Such a one is neither stored nor listed. */
function markKindOf({ type, intent, lineEndings }: Pick<Annotation, 'type' | 'intent' | 'lineEndings'>) {
  const kind = kindsBySubtype[type] ?? null
  if (kind === 'ink' && intent === 'InkHighlight') return 'marker'
  if (kind === 'freetext' && intent === 'FreeTextCallout') return 'callout'
  // The ending "none" is the number 0.
  if (kind === 'line' && (lineEndings?.start || lineEndings?.end)) return 'arrow'
  return kind
}

/** A shape or a text box without fill has the colour "transparent", so its line or its letters stand for it. */
const mainColorOf = ({ color, strokeColor, fontColor }: MarkLook) =>
  [color, strokeColor, fontColor].find(value => value && value !== 'transparent')

const colorKeyOf = (color: string | undefined) => findNoteColor(color) ?? color?.slice(0, 16) ?? ''

// From the page to the store

/** The book and the file that an open document's marks belong to. */
export type MarkPlace = Pick<PageMark, 'bookId' | 'resourceId'>

export function toPageMark(annotation: Annotation, place: MarkPlace, pageSize: Size | undefined, now: number) {
  const kind = markKindOf(annotation)
  if (!kind) return null
  const { id, pageIndex, ...record } = annotation
  const text = annotation.contents?.trim() ?? ''
  const isOnText = textMarkupKinds.includes(kind)
  return {
    ...place,
    id,
    page: pageIndex + 1,
    kind,
    color: colorKeyOf(mainColorOf(annotation)),
    geometry: {
      v: 1,
      w: pageSize?.width ?? 0,
      h: pageSize?.height ?? 0,
      // The way through JSON turns the times into ISO texts.
      object: thinInk(JSON.parse(JSON.stringify(record))),
    },
    quote: isOnText ? text : '',
    contents: isOnText ? '' : text,
    createdAt: annotation.created?.getTime() || now,
    updatedAt: now,
  } satisfies PageMark
}

const longestRecord = 60_000
const mostHalvings = 8

/** Halves the points of long handwriting until its record is small enough for the server. */
function thinInk(record: Pick<Annotation, 'inkList'>) {
  let thinned = record
  for (let round = 0; round < mostHalvings; round++) {
    if (!thinned.inkList || JSON.stringify(thinned).length <= longestRecord) break
    thinned = { ...thinned, inkList: thinned.inkList.map(halveStroke) }
  }
  return thinned
}

const halveStroke = (stroke: InkStroke) => ({
  ...stroke,
  points: stroke.points.filter((_, index, points) => index % 2 === 0 || index === points.length - 1),
})

// From the store to the page

const point = z.looseObject({ x: z.number(), y: z.number() })
const rect = z.looseObject({ origin: point, size: z.looseObject({ width: z.number(), height: z.number() }) })
const time = z.coerce.date().optional().catch(undefined)
const common = z.looseObject({ rect, contents: z.string().optional(), created: time, modified: time })

/** What the viewer needs to draw each subtype. It would throw on a record without it, and take the whole book down. */
const recordSchema = z.discriminatedUnion('type', [
  common.extend({ type: z.literal([1, 3, 5, 6]) }),
  common.extend({ type: z.literal(4), linePoints: z.looseObject({ start: point, end: point }) }),
  common.extend({ type: z.literal([7, 8]), vertices: z.array(point) }),
  common.extend({ type: z.literal([9, 10, 11, 12]), segmentRects: z.array(rect) }),
  common.extend({ type: z.literal(15), inkList: z.array(z.looseObject({ points: z.array(point) })) }),
])

const geometrySchema = z.object({
  v: z.literal(1),
  w: z.number().catch(0),
  h: z.number().catch(0),
  object: recordSchema,
})

/** Returns null for a mark that this version can't draw. Such a mark stays in the store untouched. */
export function toAnnotation(mark: PageMark, pageSize: Size | undefined): Annotation | null {
  const geometry = geometrySchema.safeParse(mark.geometry).data
  if (!geometry || !pageSize) return null
  // A later edition of the file may have pages of another size.
  const scaleX = geometry.w ? pageSize.width / geometry.w : 1
  const scaleY = geometry.h ? pageSize.height / geometry.h : 1
  const isResized = Math.abs(scaleX - 1) > 0.001 || Math.abs(scaleY - 1) > 0.001
  const record = isResized ? rescale(geometry.object, scaleX, scaleY) : geometry.object
  return { ...record, id: mark.id, pageIndex: mark.page - 1 }
}

/** The sides are those of a callout's `rectangleDifferences`. */
const horizontalKeys = ['x', 'width', 'left', 'right']
const verticalKeys = ['y', 'height', 'top', 'bottom']

function rescale<Part>(part: Part, scaleX: number, scaleY: number): Part {
  if (Array.isArray(part)) return part.map(item => rescale(item, scaleX, scaleY)) as Part
  if (typeof part !== 'object' || part === null || part instanceof Date) return part
  const entries = Object.entries(part).map(([key, value]) => {
    if (typeof value !== 'number') return [key, rescale(value, scaleX, scaleY)]
    return [key, value * (horizontalKeys.includes(key) ? scaleX : verticalKeys.includes(key) ? scaleY : 1)]
  })
  return Object.fromEntries(entries)
}

// The list of marks

export const markListLabels = {
  highlight: 'هایلایت',
  underline: 'زیرخط',
  strikeout: 'خط‌خورده',
  ink: 'قلم',
  shape: 'شکل',
  note: 'یادداشت',
}

interface MarkListItem {
  id: string
  kind: keyof typeof markListLabels
  page: number
  quote: string
  color: NoteColor
  createdAt: string
}

/** Every kind that is missing here is listed as a shape. */
const listKinds: Partial<Record<MarkKind, MarkListItem['kind']>> = {
  highlight: 'highlight',
  underline: 'underline',
  squiggly: 'underline',
  strikeout: 'strikeout',
  ink: 'ink',
  marker: 'ink',
  note: 'note',
  freetext: 'note',
  callout: 'note',
}

export function toMarkListItem(annotation: Annotation): MarkListItem | null {
  const kind = markKindOf(annotation)
  if (!kind) return null
  return {
    id: annotation.id,
    kind: listKinds[kind] ?? 'shape',
    page: annotation.pageIndex + 1,
    quote: annotation.contents ?? '',
    color: findNoteColor(mainColorOf(annotation)) ?? 'amber',
    createdAt: formatPersianDayMonth(annotation.created ?? annotation.modified ?? Date.now()),
  }
}
