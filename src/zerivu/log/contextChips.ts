import { toPersianDigits } from '@/core/format/persian'
import type { ChatMessageMetadata } from '../chat/questionContext'

/** A place in the book that a question was about. */
export type ContextTarget =
  | { kind: 'topic'; topicId: string }
  /** The printed page number. */
  | { kind: 'page'; page: number; resourceId?: string }

interface ContextChip {
  key: 'goftar' | 'chapter' | 'page'
  label: string
  /** Null if the place isn't known by its id. */
  target: ContextTarget | null
}

/** Returns what a question was about. The lesson says enough, so its chapter is left out. */
export function contextChips(metadata: ChatMessageMetadata = {}): ContextChip[] {
  const { goftar, goftarId, chapter, chapterId, page, resourceId } = metadata
  const chips: ContextChip[] = []
  if (goftar) chips.push({ key: 'goftar', label: goftar, target: topic(goftarId) })
  else if (chapter) chips.push({ key: 'chapter', label: chapter, target: topic(chapterId) })
  if (page != null) {
    const target: ContextTarget = { kind: 'page', page, ...(resourceId && { resourceId }) }
    chips.push({ key: 'page', label: `صفحهٔ ${toPersianDigits(page)}`, target })
  }
  return chips
}

const topic = (topicId?: string): ContextTarget | null => (topicId ? { kind: 'topic', topicId } : null)
