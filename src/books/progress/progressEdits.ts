import { ownerBookOf } from '../store/collections'
import { countsDiff } from '../store/countMaps'
import { readPageCounts, readRounds, savePageCounts, saveRounds } from '../store/pageCounts'
import { adjustReadCounts, markRangeRead, raiseReadCount, rangePasses, setReadCount } from '../store/readCounts'
import type { ReadCounts } from '../store/readingRecords'
import { type GoftarSpan, goftarSpanAt, type VolumeKey, volumeKeyOf } from './goftarSpans'
import { addAutoReadPage } from './readGoftars'

/**
 * What changes the reading record of a book. Each change begins with what the device has at that moment, because other
 * windows and other screens change the same record.
 */
export function progressEdits(bookId: string, volumeIds: readonly string[], spans: readonly GoftarSpan[]) {
  const countsIn = (key: VolumeKey) => readPageCounts(bookId, key, volumeIds[0])
  const roundOf = (goftarId: string | undefined) => (goftarId ? (readRounds(bookId)[goftarId] ?? 0) : 0) + 1

  /** With `adds`, the student read the pages once more, even if another device has counted them meanwhile. */
  function edit(key: VolumeKey, change: (counts: ReadCounts) => ReadCounts, adds = false) {
    const before = countsIn(key)
    const after = change(before)
    savePageCounts(bookId, countsDiff(before, after), key, volumeIds[0], adds)
    return after
  }

  /** Hands the page's count and its current round to the change; does nothing for a volume that isn't counted. */
  function editPage(
    page: number,
    resourceId: string | null,
    next: (count: number, round: number) => number,
    adds?: boolean,
  ) {
    const key = volumeKeyOf(volumeIds, resourceId)
    if (key === null) return
    const round = roundOf(goftarSpanAt(spans, key, page)?.id)
    edit(key, counts => setReadCount(counts, page, next(counts[page] ?? 0, round)), adds)
  }

  /** In each of these goftars the first pages are read in its current round, the others not. */
  function markPages(goftarIds: readonly string[], pagesOf: (span: GoftarSpan) => number) {
    const marked = spans.filter(span => goftarIds.includes(span.id))
    for (const key of new Set(marked.map(span => span.key))) {
      if (key === null) continue
      edit(key, counts =>
        marked
          .filter(span => span.key === key)
          .reduce(
            (edited, span) => markRangeRead(edited, span.start, span.end, pagesOf(span), roundOf(span.id)),
            counts,
          ),
      )
    }
  }

  const setRounds = (rounds: ReadCounts) =>
    saveRounds(bookId, rounds, goftarId => ownerBookOf(bookId, spans.find(span => span.id === goftarId)?.key))

  return {
    /** The student studied the page in the reader. */
    studyPage(page: number, resourceId: string | null) {
      const key = volumeKeyOf(volumeIds, resourceId)
      if (key === null) return
      addAutoReadPage(bookId, key, page)
      const round = roundOf(goftarSpanAt(spans, key, page)?.id)
      edit(key, counts => raiseReadCount(counts, page, round))
    },
    togglePageRead: (page: number, resourceId: string | null) =>
      editPage(page, resourceId, (count, round) => (count >= round ? round - 1 : round)),
    readPageAgain: (page: number, resourceId: string | null) =>
      editPage(page, resourceId, (count, round) => Math.max(count, round) + 1, true),

    /** The student says which pages were read in a round, or were not. Rounds that this completes are finished. */
    logReading(pages: readonly number[], round: number, read: boolean, resourceId: string | null) {
      const key = volumeKeyOf(volumeIds, resourceId)
      if (key === null) return
      const counts = edit(key, before => adjustReadCounts(before, pages, round, read), read)
      if (!read) return
      const rounds = readRounds(bookId)
      const finished = spans
        .filter(
          ({ key: own, start, end }) => own === key && start > 0 && pages.some(page => start <= page && page <= end),
        )
        .map(({ id, start, end }): [string, number] => [id, Math.min(round - 1, rangePasses(counts, start, end))])
        .filter(([id, passes]) => passes > (rounds[id] ?? 0))
      setRounds(Object.fromEntries(finished))
    },

    setPages: (goftarId: string, pages: number) => markPages([goftarId], () => pages),
    markDone: (goftarIds: readonly string[]) => markPages(goftarIds, span => span.total),
    markUnread: (goftarIds: readonly string[]) => markPages(goftarIds, () => 0),
    nextRound: (goftarId: string) => setRounds({ [goftarId]: roundOf(goftarId) }),
    previousRound: (goftarId: string) => setRounds({ [goftarId]: Math.max(0, roundOf(goftarId) - 2) }),
  }
}
