import { z } from 'zod'
import { joinParts } from '@/core/format/lines'
import { readStored, writeStored } from '@/core/storage/localStore'
import type { ReadingUnit } from '@/study/shared/readingComplete'
import type { BookChapter } from './bookChapters'
import { type VolumeKey, volumeKeyOf } from './goftarSpans'

// A goftar counts as read for the study record once each of its pages was read, most of them in the reader.

const neededShare = 0.6

const studiedKey = (bookId: string, volume: VolumeKey) => `velmor-auto-read:v1:${bookId}:${volume}`
const knownKey = (bookId: string) => `velmor-read-goftars:${bookId}`

/** The pages that the reader saw being studied. */
const readAutoReadPages = (bookId: string, volume: VolumeKey) =>
  new Set((readStored(studiedKey(bookId, volume), z.array(z.unknown())) ?? []).filter(Number.isInteger) as number[])

export function addAutoReadPage(bookId: string, volume: VolumeKey, page: number) {
  if (!bookId || !Number.isInteger(page) || page <= 0) return
  const pages = readAutoReadPages(bookId, volume)
  if (pages.has(page)) return
  writeStored(
    studiedKey(bookId, volume),
    [...pages, page].sort((a, b) => a - b),
  )
}

const readKnown = (bookId: string) => readStored(knownKey(bookId), z.array(z.string()))

/** Under way; a goftar is known once its report is kept. */
const reporting = new Set<string>()

async function reportOnce(goftar: ReadingUnit, report: (goftar: ReadingUnit) => Promise<boolean>) {
  const { bookRef, goftarKey } = goftar
  const key = `${bookRef}:${goftarKey}`
  if (reporting.has(key)) return
  reporting.add(key)
  if (await report(goftar)) writeStored(knownKey(bookRef), [...(readKnown(bookRef) ?? []), goftarKey])
  reporting.delete(key)
}

/** Hands on the goftars that were read through since the last look. What was read before the first look is known. */
export function reportReadGoftars(
  bookId: string,
  chapters: readonly BookChapter[],
  volumeIds: readonly string[],
  report: (goftar: ReadingUnit) => Promise<boolean>,
) {
  if (!bookId || !chapters.length) return
  const read = chapters.flatMap(chapter =>
    chapter.goftars
      .filter(goftar => goftar.total > 0 && goftar.passes >= 1)
      .map(goftar => ({ ...goftar, label: joinParts([goftar.title, chapter.title]) })),
  )
  const known = readKnown(bookId)
  if (!known) {
    writeStored(
      knownKey(bookId),
      read.map(({ id }) => id),
    )
    return
  }

  const studiedPages = new Map<VolumeKey, Set<number>>()
  for (const { id, label, start, end, total, resourceId } of read) {
    const volume = volumeKeyOf(volumeIds, resourceId)
    if (volume === null || known.includes(id)) continue
    const pages = studiedPages.get(volume) ?? readAutoReadPages(bookId, volume)
    studiedPages.set(volume, pages)
    const studied = [...pages].filter(page => start <= page && page <= end).length
    // Without this small margin, 60 % of 10 pages would come out slightly above 6.
    if (studied < Math.ceil(total * neededShare - 1e-9)) continue
    void reportOnce({ bookRef: bookId, goftarKey: id, label, autoPages: studied, totalPages: total }, report)
  }
}
