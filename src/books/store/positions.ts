/*
 * Keeps one position per book on the device, merges in what the server knows, and works out from
 * these records where reading continues. Saving and merging both turn the stored record into a map
 * of furthest pages by volume, change that map and write the whole record back through
 * `storePosition`, which also gives notice. A save queues its change only after that write, since
 * the payload is built from the stored record. Readers combine a collection with its members
 * without writing anything.
 */
import { z } from 'zod'
import type { BookRecord } from '@/core/nav/bookRecord'
import { readStored, removeStored, storedKeys, writeStored } from '@/core/storage/localStore'
import { canOpenBook } from '../status/bookStatus'
import { collectionMembers, isCollectionBook, memberBookOf } from './collections'
import { queueReadingProgress } from './readingOutbox'
import type { PositionChange } from './readingRecords'
import {
  flushReadingPositionNotices,
  notifyPositionChange,
  readAsOf,
  useReadingPositionsVersion,
} from './readingVersion'

// Where the student is in each book: the page last opened, and the furthest one reached in each volume.

const prefix = 'study.reader.position.'

/**
 * Only `page` can make a record fail here. The other fields fall back, and a `furthest` that is
 * missing or below `page` is raised to it.
 */
const positionSchema = z
  .object({
    page: z.number().min(1),
    furthest: z.number().catch(1),
    resourceId: z.string().nullable().catch(null),
    furthestByVolume: z.record(z.string(), z.unknown()).optional().catch(undefined),
    at: z.number().optional().catch(undefined),
  })
  .transform(({ furthestByVolume, ...position }) => {
    // Entries are checked one by one, so a bad one is dropped without losing the rest.
    const entries = Object.entries(furthestByVolume ?? {}).filter(
      (entry): entry is [string, number] => typeof entry[1] === 'number' && entry[1] > 0,
    )
    // With no entry left the map is omitted, so that `furthestMapOf` falls back to `furthest`.
    return {
      ...position,
      furthest: Math.max(position.furthest, position.page),
      ...(entries.length && { furthestByVolume: Object.fromEntries(entries) }),
    }
  })

export interface ReadingPosition {
  page: number
  /** The furthest page in the volume of `page`. */
  furthest: number
  resourceId: string | null
  /**
   * Keyed by resource id, with '' for pages reached while no volume was known.
   */
  furthestByVolume?: Record<string, number>
  /**
   * In milliseconds; a record without it counts as the oldest.
   */
  at?: number
}

type VolumeId = string | null | undefined

export const readStoredPosition = (bookId: string): ReadingPosition | null =>
  readStored(prefix + bookId, positionSchema)

export const storedPositionBooks = () => storedKeys(prefix).map(key => key.slice(prefix.length))

/**
 * Gives a new object each time, because callers change it. A record without a map yields one
 * entry: `furthest` 12 with no resource id becomes { '': 12 }.
 */
const furthestMapOf = (position: ReadingPosition | null): Record<string, number> =>
  position ? { ...(position.furthestByVolume ?? { [position.resourceId ?? '']: position.furthest }) } : {}

interface OpenedPage {
  page: number
  furthest: number
  resourceId: string | null
}

function writeReadingPosition(bookId: string, opened: OpenedPage, firstVolume: VolumeId, at: number) {
  const furthestByVolume = furthestMapOf(readStoredPosition(bookId))
  const { '': beforeVolumes, ...others } = furthestByVolume
  // What was reached before the book had volumes moves to the first volume. With { '': 40, a: 25
  // }, first volume `a` and page 30 opened there, the result is { a: 40 }.
  const known = firstVolume && beforeVolumes ? others : furthestByVolume
  if (firstVolume && beforeVolumes) known[firstVolume] = Math.max(known[firstVolume] ?? 0, beforeVolumes)
  const volume = opened.resourceId || firstVolume || ''
  // Turning back to an earlier page doesn't lower this.
  const furthest = Math.max(known[volume] ?? 0, opened.furthest, opened.page)
  storePosition(bookId, { ...opened, furthest, furthestByVolume: { ...known, [volume]: furthest }, at })
}

function storePosition(bookId: string, position: ReadingPosition) {
  writeStored(prefix + bookId, position)
  notifyPositionChange()
}

/** A position as it is sent to the server. */
export function positionPayload(position: ReadingPosition, volume: string): PositionChange {
  // Rounding comes before the filter below, so an entry such as 0.4 is left out instead of being
  // sent as 0.
  const furthest = Object.entries(furthestMapOf(position)).map(([key, page]) => [key, Math.round(page)] as const)
  return {
    volume,
    page: Math.round(position.page),
    furthest: Object.fromEntries(furthest.filter(([, page]) => page > 0)),
  }
}

/** Keeps where the student is; for a volume of a collection also in the book that the volume is. */
export function saveReadingPosition(bookId: string, opened: OpenedPage, firstVolume: VolumeId) {
  // Both records get the same time, which lets `comesBefore` recognise the tie and choose the
  // collection.
  const at = Date.now()
  const member = memberBookOf(bookId, opened.resourceId)
  writeReadingPosition(bookId, opened, firstVolume, at)
  // In the member this volume is the first one, so its '' entry moves there.
  if (member) writeReadingPosition(member, opened, opened.resourceId, at)

  const volume = opened.resourceId || firstVolume || ''
  // Read back after the write, so that each event carries that book's merged furthest pages and
  // not just the opened one.
  for (const id of member ? [bookId, member] : [bookId]) {
    const stored = readStoredPosition(id)
    if (stored) queueReadingProgress(id, volume, { position: positionPayload(stored, volume) })
  }
}

/** What the server has of another device is taken over where it is newer or further. True when anything changed. */
export function mergeServerPosition(bookId: string, server: PositionChange & { at: string }): boolean {
  const at = Date.parse(server.at)
  if (!Number.isFinite(at)) return false
  const stored = readStoredPosition(bookId)
  const furthestByVolume = furthestMapOf(stored)
  // Furthest pages are raised whatever the time of the server's position.
  const raised = Object.entries(server.furthest).filter(([volume, page]) => page > (furthestByVolume[volume] ?? 0))
  Object.assign(furthestByVolume, Object.fromEntries(raised))
  // An equal time is not newer, so merging the same answer again changes nothing.
  const isNewer = !stored || (stored.at ?? 0) < at
  if (!isNewer && !raised.length) return false

  // An older server position leaves the page alone. If page 10 is stored at time 200 with furthest
  // 30, and the server has 50 for that volume at time 100, the page stays 10 and the furthest
  // becomes 50.
  const current = isNewer ? { page: server.page, resourceId: server.volume || null, at } : stored
  const volume = current.resourceId ?? ''
  const furthest = Math.max(furthestByVolume[volume] ?? 0, current.page)
  storePosition(bookId, { ...current, furthest, furthestByVolume: { ...furthestByVolume, [volume]: furthest } })
  return true
}

/** The position in a book; in a collection the latest one of it and its members. */
export function readReadingPosition(bookId: string): ReadingPosition | null {
  const own = readStoredPosition(bookId)
  const members = collectionMembers(bookId)
  if (!members.length) return own

  let latest = own
  const furthestByVolume = furthestMapOf(own)
  for (const { bookId: memberId, resourceId } of members) {
    const position = readStoredPosition(memberId)
    // The volume is also passed as the first one, so a member's record without a resource id still
    // counts as being in it.
    if (!position || !isPositionInVolume(position, resourceId, resourceId)) continue
    const furthest = furthestPageIn(position, resourceId, resourceId)
    furthestByVolume[resourceId] = Math.max(furthestByVolume[resourceId] ?? 0, furthest)
    // On equal times the collection's own record stays.
    if (!latest || (position.at ?? 0) > (latest.at ?? 0)) {
      latest = { page: position.page, furthest, resourceId, at: position.at }
    }
  }
  if (!latest) return null
  // The latest record may be the collection's own while a member got further in the same volume.
  const furthest = Math.max(latest.furthest, furthestByVolume[latest.resourceId ?? ''] ?? 0)
  return { ...latest, furthest, furthestByVolume }
}

/**
 * An entry of the volume itself wins. The '' entry stands in only for the first volume or when no
 * volume is asked for.
 */
export function furthestPageIn(position: ReadingPosition | null, resourceId: VolumeId, firstVolume: VolumeId): number {
  const furthest = furthestMapOf(position)
  const own = resourceId ? furthest[resourceId] : undefined
  if (own !== undefined) return own
  return !resourceId || resourceId === firstVolume ? (furthest[''] ?? 0) : 0
}

/**
 * A missing volume on either side means the first one.
 */
export const isPositionInVolume = (position: ReadingPosition | null, resourceId: VolumeId, firstVolume: VolumeId) =>
  position !== null && (position.resourceId ?? firstVolume ?? null) === (resourceId ?? firstVolume ?? null)

export const hasReadingPositions = () => storedPositionBooks().length > 0

/**
 * Changes already queued for the server are not removed.
 */
export function clearReadingPositions() {
  for (const key of storedKeys(prefix)) removeStored(key)
  notifyPositionChange()
  flushReadingPositionNotices()
}

export interface ContinueReading {
  book: BookRecord
  position: ReadingPosition
}

/**
 * The book read last, and one that can't be opened now only if there is no other. Reading a collection leaves the same
 * time in its member, and then the collection is meant.
 */
export function pickContinueReading(books: readonly BookRecord[]): ContinueReading | null {
  let choice: ContinueReading | null = null
  for (const book of books) {
    const position = readStoredPosition(book.id)
    if (position && (!choice || comesBefore({ book, position }, choice))) choice = { book, position }
  }
  // Books are compared by their own records; only the chosen one is read together with its
  // members, which may have a later page.
  return choice && { ...choice, position: readReadingPosition(choice.book.id) ?? choice.position }
}

/**
 * Compares by whether the book can be opened, then time, then collection before single book, then
 * furthest page. On a full tie the book earlier in the list stays.
 */
function comesBefore(one: ContinueReading, other: ContinueReading) {
  if (canOpenBook(one.book) !== canOpenBook(other.book)) return canOpenBook(one.book)
  const later = (one.position.at ?? 0) - (other.position.at ?? 0)
  if (later) return later > 0
  const collection = Number(isCollectionBook(one.book)) - Number(isCollectionBook(other.book))
  return collection ? collection > 0 : one.position.furthest > other.position.furthest
}

export function useReadingPosition(bookId: string | null): ReadingPosition | null {
  // Storage is not React state, so the read is tied to the version of the positions.
  const version = useReadingPositionsVersion()
  return readAsOf(version, () => (bookId ? readReadingPosition(bookId) : null))
}

export function useContinueReading(books: readonly BookRecord[]): ContinueReading | null {
  const version = useReadingPositionsVersion()
  return readAsOf(version, () => pickContinueReading(books))
}
