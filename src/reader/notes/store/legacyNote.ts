import {
  collapseSpaces,
  defaultSketchRatio,
  type NoteNode,
  noteNodeTypes,
  type SketchStroke,
  type StudyNote,
} from './studyNote'

interface LegacyBlock {
  kind: string
  html?: string
  strokes?: SketchStroke[]
  ratio?: number
  assetId?: string
  width?: number
  height?: number
  durationMs?: number
  peaks?: number[]
  caption?: string
}

/** Older versions of the app stored a list of blocks in place of the document. */
export type StoredNote = Omit<StudyNote, 'doc'> & { doc?: NoteNode | null; blocks?: LegacyBlock[] }

export function fromStoredNote({ blocks, doc, ...note }: StoredNote): StudyNote {
  return { ...note, doc: doc ?? (blocks ? { type: 'doc', content: blocks.flatMap(toNodes) } : null) }
}

function toNodes(block: LegacyBlock): NoteNode[] {
  const media = { assetId: block.assetId ?? '', caption: block.caption ?? '' }
  switch (block.kind) {
    case 'sketch':
      return [
        {
          type: noteNodeTypes.sketch,
          attrs: { strokes: block.strokes ?? [], ratio: block.ratio ?? defaultSketchRatio },
        },
      ]
    case 'image':
      return [{ type: noteNodeTypes.image, attrs: { ...media, width: block.width ?? 0, height: block.height ?? 0 } }]
    case 'video':
      return [{ type: noteNodeTypes.video, attrs: media }]
    case 'audio':
      return [
        { type: noteNodeTypes.audio, attrs: { ...media, durationMs: block.durationMs ?? 0, peaks: block.peaks ?? [] } },
      ]
    default: {
      const text = plainText(block.html ?? '')
      return text ? [{ type: 'paragraph', content: [{ type: 'text', text }] }] : []
    }
  }
}

/** Entities are decoded after the tags are gone, so that an escaped "<" is not taken for the start of one. */
function plainText(html: string) {
  const withoutTags = html.replace(/<[^>]*>/g, ' ').replaceAll('<', '&lt;')
  return collapseSpaces(new DOMParser().parseFromString(withoutTags, 'text/html').body.textContent ?? '')
}
