import type { LessonSpan } from '@/core/nav/bookRecord'
import type { BookChapter } from './bookChapters'

// Where the goftars of a book are: in which volume, and on which of its pages.

/** A volume's resource id; '' in a book without volumes. */
export type VolumeKey = string

/** Null when the book has several volumes and the resource is none of them: its pages are not counted. */
export function volumeKeyOf(volumeIds: readonly string[], resourceId: string | null | undefined): VolumeKey | null {
  if (!volumeIds.length) return ''
  if (!resourceId) return volumeIds[0]!
  if (volumeIds.includes(resourceId)) return resourceId
  return volumeIds.length === 1 ? volumeIds[0]! : null
}

export interface GoftarSpan {
  id: string
  start: number
  end: number
  total: number
  key: VolumeKey | null
}

export const goftarSpans = (chapters: readonly BookChapter[], volumeIds: readonly string[]): GoftarSpan[] =>
  chapters.flatMap(chapter =>
    chapter.goftars.map(({ id, start, end, total, resourceId }) => ({
      id,
      start,
      end,
      total,
      key: volumeKeyOf(volumeIds, resourceId || chapter.resourceId),
    })),
  )

/** The pages by which the student's progress in the book is measured. */
export const lessonSpans = (chapters: readonly BookChapter[], volumeIds: readonly string[]): LessonSpan[] =>
  goftarSpans(chapters, volumeIds).flatMap(({ key, start, end, total }) =>
    key !== null && total > 0 ? [[key, start, end]] : [],
  )

export const goftarSpanAt = (spans: readonly GoftarSpan[], key: VolumeKey | null, page: number) =>
  (key !== null && spans.find(span => span.key === key && span.start > 0 && span.start <= page && page <= span.end)) ||
  null
