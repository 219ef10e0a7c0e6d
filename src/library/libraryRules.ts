/*
 * Holds the library's rules for ordering the shelf, counting handouts, judging offline reading and
 * wording its count lines. The functions keep no state and work from their arguments, so a caller
 * has to pass current lists.
 */
import { bookVolumes } from '@/books/store/volumes'
import { countLabel, joinParts } from '@/core/format/lines'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { HandoutEntry } from './data/libraryRecords'
import type { OfflineFileEntry } from './data/offlineFiles'

/** Returns the shelf with the book added last first, and the books added from the library before all others. */
export function orderShelf(books: readonly BookRecord[], shelfIds: readonly string[], fresh: readonly string[]) {
  // An id without a known book yields an empty array, which `flatMap` drops. With shelf ids a, b,
  // c and a fresh, the reversed order c, b, a becomes a, c, b.
  const byId = new Map(books.map(book => [book.id, book]))
  const shelf = shelfIds.toReversed().flatMap(id => byId.get(id) ?? [])
  return [...shelf.filter(book => fresh.includes(book.id)), ...shelf.filter(book => !fresh.includes(book.id))]
}

/** Counts the handouts that the student could still get for their grade. */
export const countMoreHandouts = (handouts: readonly HandoutEntry[], grade: number | undefined) =>
  handouts.filter(({ resource, grades }) => !resource.owned && (!grade || !grades.length || grades.includes(grade)))
    .length

/**
 * A book without an `entityId` counts as readable without looking at the saved files. If it has
 * volumes, each one needs its own saved file; otherwise a single file that names the book is
 * enough.
 */
export function isReadableOffline(book: BookRecord, saved: Readonly<Record<string, OfflineFileEntry>>) {
  const { entityId } = book
  if (entityId === undefined) return true
  const volumes = bookVolumes(book)
  if (volumes.length) return volumes.every(volume => saved[volume.resourceId])
  return Object.values(saved).some(file => file.bookIds.includes(entityId))
}

export const countsLine = (books: number, handouts: number, separator?: string) =>
  joinParts([countLabel(books, 'کتاب'), countLabel(handouts, 'جزوه')], separator)

export function shelfSubtitle(books: number, handouts: number, started: number) {
  if (books + handouts === 0) return 'کتاب‌ها و جزوه‌هایی که برمی‌داری، اینجا می‌مانند'
  return joinParts([countsLine(books, handouts, ' و '), countLabel(started, 'در حال خواندن')])
}
