import { readPageCounts } from '../store/pageCounts'
import { countPagesRead, lastPageRead, rangePasses, readPercent, resumePageIn } from '../store/readCounts'
import type { ReadCounts } from '../store/readingRecords'
import { type BookChapter, type Goftar, withGoftars } from './bookChapters'
import { type VolumeKey, volumeKeyOf } from './goftarSpans'

// The student's progress in the outline of one book. A goftar's current round is the one after its finished rounds; a
// page is read in it when the page was read at least so often.

type VolumeCounts = Readonly<Record<VolumeKey, ReadCounts>>

const unread: ReadCounts = {}

export const volumeCounts = (counts: VolumeCounts, key: VolumeKey | null): ReadCounts =>
  (key !== null && counts[key]) || unread

export const loadVolumeCounts = (bookId: string, volumeIds: readonly string[]): VolumeCounts =>
  Object.fromEntries(
    (volumeIds.length ? volumeIds : ['']).map(volume => [volume, readPageCounts(bookId, volume, volumeIds[0])]),
  )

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
