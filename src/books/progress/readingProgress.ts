import { readPageCounts } from '../store/pageCounts'
import { countPagesRead, lastPageRead, rangePasses, readPercent, resumePageIn } from '../store/readCounts'
import type { ReadCounts } from '../store/readingRecords'
import { type BookChapter, type Goftar, withGoftars } from './bookChapters'

// The student's progress in the outline of one book. A goftar's current round is the one after its finished rounds; a
// page is read in it when the page was read at least so often.

/** A volume's resource id; '' in a book without volumes. */
export type VolumeKey = string
type VolumeCounts = Readonly<Record<VolumeKey, ReadCounts>>

/** Null when the book has several volumes and the resource is none of them: its pages are not counted. */
export function volumeKeyOf(volumeIds: readonly string[], resourceId: string | null | undefined): VolumeKey | null {
  if (!volumeIds.length) return ''
  if (!resourceId) return volumeIds[0]!
  if (volumeIds.includes(resourceId)) return resourceId
  return volumeIds.length === 1 ? volumeIds[0]! : null
}

const unread: ReadCounts = {}

export const volumeCounts = (counts: VolumeCounts, key: VolumeKey | null): ReadCounts =>
  (key !== null && counts[key]) || unread

export const loadVolumeCounts = (bookId: string, volumeIds: readonly string[]): VolumeCounts =>
  Object.fromEntries(
    (volumeIds.length ? volumeIds : ['']).map(volume => [volume, readPageCounts(bookId, volume, volumeIds[0])]),
  )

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

export const goftarSpanAt = (spans: readonly GoftarSpan[], key: VolumeKey | null, page: number) =>
  (key !== null && spans.find(span => span.key === key && span.start > 0 && span.start <= page && page <= span.end)) ||
  null

export function withReadingProgress(
  chapters: readonly BookChapter[],
  counts: VolumeCounts,
  rounds: ReadCounts,
  volumeIds: readonly string[],
): BookChapter[] {
  return chapters.map(chapter =>
    withGoftars(
      chapter,
      chapter.goftars.map((goftar): Goftar => {
        const read = volumeCounts(counts, volumeKeyOf(volumeIds, goftar.resourceId || chapter.resourceId))
        const finished = rounds[goftar.id] ?? 0
        const { start, end, total } = goftar
        const readPages = countPagesRead(read, start, end, finished + 1)
        return {
          ...goftar,
          rounds: finished,
          passes: rangePasses(read, start, end),
          readPages,
          pct: readPercent(readPages, total),
          lastPage: lastPageRead(read, start, end, finished + 1),
          resumePage: resumePageIn(read, start, end, finished + 1),
        }
      }),
    ),
  )
}
