import { randomId } from '@/core/randomId'
import type { NoteColor } from '../../state/noteColors'

/** A node of a note's rich document, in the editor's JSON form. The root has the type "doc". */
export interface NoteNode {
  type?: string
  attrs?: Record<string, unknown>
  content?: NoteNode[]
  text?: string
  marks?: { type: string; attrs?: Record<string, unknown> }[]
}

/** Notes and their files exist only on the device. They are never sent to the server. */
export interface StudyNote {
  id: string
  /** A page note on a volume of a collection is stored under the member book that the volume stands for. */
  bookId: string
  /** The page of the PDF file, from 1. It is null for a note on the whole book. */
  page: number | null
  /** The volume that the page belongs to. A page note without one is in the first volume. */
  resourceId?: string
  /** The pin's place, as fractions of the page from its top left corner. */
  x: number
  y: number
  color: NoteColor
  title: string
  /** It is null until the first edit. */
  doc: NoteNode | null
  createdAt: number
  updatedAt: number
}

export type NoteChanges = Partial<Pick<StudyNote, 'x' | 'y' | 'color' | 'title' | 'doc'>>

/** A file of a note. The document holds only its id, so that saving a note never rewrites the bytes. */
export interface NoteAsset {
  id: string
  blob: Blob
  mime: string
  name: string
}

/** Its x is a fraction of the board's width, and its y a fraction of the board's height. */
export type SketchPoint = [x: number, y: number, pressure: number]

export interface SketchStroke {
  color: string
  /** The pen's width as a fraction of the board's width. */
  size: number
  points: SketchPoint[]
}

/** A new board's height divided by its width. */
export const defaultSketchRatio = 0.62

export const noteKindLabels = {
  text: 'متن',
  sketch: 'دست‌نویس',
  image: 'تصویر',
  video: 'ویدیو',
  audio: 'صدا',
  file: 'فایل',
}

export type NoteKind = keyof typeof noteKindLabels
export type NoteBlockKind = Exclude<NoteKind, 'text'>

export const noteNodeTypes = {
  sketch: 'studySketch',
  image: 'studyImage',
  video: 'studyVideo',
  audio: 'studyAudio',
  file: 'studyFile',
} as const satisfies Record<NoteBlockKind, string>

const blockKinds = new Map(Object.entries(noteNodeTypes).map(([kind, type]) => [type as string, kind as NoteBlockKind]))

const textNodeTypes = [
  'doc',
  'text',
  'hardBreak',
  'paragraph',
  'heading',
  'blockquote',
  'bulletList',
  'orderedList',
  'listItem',
  'taskList',
  'taskItem',
]

// The end of a UUID is all random, while its middle holds the version.
const shortId = (length: number) => randomId().slice(-length)
export const newNoteId = () => shortId(10)
export const newAssetId = () => shortId(12)

/** Returns the node and everything in it, depth first. */
const nodesOf = (node: NoteNode | null | undefined): NoteNode[] =>
  node ? [node, ...(node.content ?? []).flatMap(nodesOf)] : []

const isText = (value: unknown): value is string => typeof value === 'string' && value !== ''

export const collapseSpaces = (text: string) => text.replace(/\s+/g, ' ').trim()

export const assetIdsOf = (doc: NoteNode | null) =>
  nodesOf(doc)
    .map(node => node.attrs?.assetId)
    .filter(isText)

/** Returns the note's plain text, the kinds of content that it holds, and whether there is nothing in it to keep. */
export function analyzeNote({ doc, title }: Pick<StudyNote, 'doc' | 'title'>) {
  const nodes = nodesOf(doc)
  const parts = nodes.flatMap(node => [node.text, node.attrs?.caption, node.attrs?.name])
  const text = collapseSpaces(parts.filter(isText).join(' '))
  const blocks = new Set(nodes.flatMap(node => blockKinds.get(node.type ?? '') ?? []))
  const kinds: NoteKind[] = text ? ['text', ...blocks] : [...blocks]
  // A node of a type that only a newer version of the app knows is content too, or closing the note would delete it.
  const empty = !text && !title.trim() && nodes.every(node => textNodeTypes.includes(node.type ?? ''))
  return { text, kinds, empty }
}

/** Returns one line for lists. It is empty for a note without content. */
export function noteSummary(note: Pick<StudyNote, 'doc' | 'title'>) {
  const { text, kinds } = analyzeNote(note)
  return text || kinds.map(kind => noteKindLabels[kind]).join(' · ')
}

type VolumeId = string | null | undefined

/** A missing volume, of the note or in the question, stands for the book's first one. */
export function isNoteInVolume(note: Pick<StudyNote, 'resourceId'>, volumeId: VolumeId, firstVolumeId: VolumeId) {
  const first = firstVolumeId ?? null
  return (note.resourceId ?? first) === (volumeId ?? first)
}

/** Notes on the whole book come first, the newest at the top. Page notes follow by page, the oldest first. */
export function compareNotes(a: StudyNote, b: StudyNote) {
  if (a.page === null) return b.page === null ? b.createdAt - a.createdAt : -1
  if (b.page === null) return 1
  return a.page - b.page || a.createdAt - b.createdAt
}
