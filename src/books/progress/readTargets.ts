/*
 * Finds the page and volume at which the reader opens for a chapter or a single goftar, from
 * progress already filled in.
 */
import type { BookChapter } from './bookChapters'
import { chapterPages } from './readingSummary'

/** The page at which to open the reader. */
export interface ReadTarget {
  page: number
  resourceId: string | null
}

interface ChapterReadTarget extends ReadTarget {
  state: 'start' | 'continue' | 'again'
}

export function chapterReadTarget(chapter: BookChapter): ChapterReadTarget {
  const { resourceId } = chapter
  // A start of 0 means no known page, so the first page of the goftars stands in, then page 1.
  const first = chapter.start || chapterPages(chapter)[0] || 1
  // Goftars without pages are passed over; they can't hold a chapter back.
  const next = chapter.goftars.find(goftar => goftar.total > 0 && goftar.readPages < goftar.total)
  if (!next) return { page: first, resourceId, state: 'again' }
  if (!chapter.readPages) return { page: first, resourceId, state: 'start' }
  return { page: next.resumePage ?? next.start, resourceId: next.resourceId || resourceId, state: 'continue' }
}

export function goftarReadTarget(chapters: readonly BookChapter[], goftarId: string): ReadTarget | null {
  for (const chapter of chapters) {
    const goftar = chapter.goftars.find(({ id }) => id === goftarId)
    if (!goftar) continue
    const { start, resumePage, resourceId } = goftar
    // A goftar that names no volume lies in its chapter's.
    return start > 0 ? { page: resumePage ?? start, resourceId: resourceId || chapter.resourceId } : null
  }
  return null
}
