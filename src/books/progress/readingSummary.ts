import type { BookRecord } from '@/core/nav/bookRecord'
import { isMultiVolume, resolveVolumeId } from '../store/volumes'
import type { BookChapter } from './bookChapters'

export function readingSummary(chapters: readonly BookChapter[]) {
  const totalPages = chapters.reduce((sum, chapter) => sum + chapter.total, 0)
  const readPages = chapters.reduce((sum, chapter) => sum + chapter.readPages, 0)
  return {
    totalPages,
    readPages,
    /** Any reading shows at least 1. */
    percent: totalPages && readPages ? Math.max(1, Math.round((readPages / totalPages) * 100)) : 0,
    chaptersDone: chapters.filter(chapter => chapter.passes > 0).length,
  }
}

/** The pages of a chapter's goftars, each once, in order. */
export function chapterPages(chapter: BookChapter): number[] {
  const pages = new Set<number>()
  for (const { start, end } of chapter.goftars) {
    for (let page = start; start > 0 && page <= end; page++) pages.add(page)
  }
  return [...pages].sort((a, b) => a - b)
}

/** How often runs of pages were read, from 0 to 3, in at most so many cells. */
export function readLevels(pages: readonly number[], levelOf: (page: number) => number, cells = 24): number[] {
  const run = Math.max(1, Math.ceil(pages.length / cells))
  return Array.from({ length: Math.ceil(pages.length / run) }, (_, index) => {
    const levels = pages.slice(index * run, (index + 1) * run).map(levelOf)
    return Math.min(3, Math.max(0, Math.min(...levels)))
  })
}

type VolumeId = string | null | undefined

/** No volume means the first one. */
export const sameVolume = (a: VolumeId, b: VolumeId, firstVolume: VolumeId) =>
  (a || firstVolume || '') === (b || firstVolume || '')

function chapterAtPage(
  chapters: readonly BookChapter[],
  page: number,
  volume?: { resourceId: VolumeId; firstVolumeId: VolumeId },
): BookChapter | null {
  const candidates = volume
    ? chapters.filter(chapter => sameVolume(chapter.resourceId, volume.resourceId, volume.firstVolumeId))
    : chapters
  const holds = ({ start, end }: { start: number; end: number }) => start > 0 && start <= page && page <= end
  return candidates.find(holds) ?? candidates.find(chapter => chapter.goftars.some(holds)) ?? null
}

/** Page numbers start again in each volume, so only the chapters of the page's own volume are searched. */
export function chapterAtPlace(book: BookRecord, chapters: readonly BookChapter[], page: number, resourceId: VolumeId) {
  if (!isMultiVolume(book)) return chapterAtPage(chapters, page)
  const volumeId = resolveVolumeId(book, resourceId)
  return chapterAtPage(
    chapters.filter(chapter => resolveVolumeId(book, chapter.resourceId) === volumeId),
    page,
  )
}

/** The chapter read in the most rounds, if any was read to its end. */
export function mostRoundsChapter(chapters: readonly BookChapter[]) {
  const most = Math.max(0, ...chapters.map(chapter => chapter.passes))
  const chapter = most > 0 && chapters.find(({ passes }) => passes === most)
  return chapter ? { chapter, rounds: most } : null
}
