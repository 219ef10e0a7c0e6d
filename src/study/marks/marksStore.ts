import { collectionBookIds, collectionsContaining, memberBookOf, volumeOfMember } from '@/books/store/collections'
import { createEmitter } from '@/core/emitter'
import { makeOutboxEvent } from '../data/records/outboxEvent'
import { callMarksDatabase } from './marksDatabase'
import { isOwnFileMark, type MarkKind, type PageMark } from './pageMark'
import { spareMarks } from './spareMarks'

// This module stores the student's marks on the device. A change and its outbox event are written in one transaction.

// Change notifications

const changes = createEmitter<[bookRef: string, writtenKind?: MarkKind]>()
let channel: BroadcastChannel | undefined

function openChannel() {
  if (channel || typeof BroadcastChannel === 'undefined') return channel
  channel = new BroadcastChannel('velmor-marks')
  channel.onmessage = ({ data }) => changes.emit([String(data)])
  return channel
}

/**
 * Notifies the listeners in all windows. A collection shows the marks of its member books, so the collections that
 * contain the book are announced too.
 */
export function announceMarksChange(bookRef: string, writtenKind?: MarkKind) {
  for (const ref of collectionsContaining(bookRef)) {
    changes.emit(writtenKind ? [ref, writtenKind] : [ref])
    openChannel()?.postMessage(ref)
  }
}

/**
 * Calls the listener with the ref of each book whose marks change, in this window or another. When this window wrote
 * one mark, the listener also gets its kind. Returns a function that unsubscribes.
 */
export function subscribeMarks(listener: (bookRef: string, writtenKind?: MarkKind) => void): () => void {
  openChannel()
  return changes.subscribe(change => listener(...change))
}

// Reading and writing

/**
 * Returns the marks of a book and, for a collection, those of its members. It rejects if the database fails, because an
 * empty list would take every mark off the open page.
 */
export async function loadBookMarks(bookRef: string): Promise<PageMark[]> {
  await restoreSpareMarks()
  const lists = await callMarksDatabase(['marks'], 'readonly', transaction => {
    const ofBook = transaction.objectStore('marks').index('by-book')
    return Promise.all(collectionBookIds(bookRef).map(id => ofBook.getAll(id)))
  })
  return Promise.all(lists.flat().map(mark => placeMark(mark, bookRef)))
}

async function placeMark(mark: PageMark, bookRef: string): Promise<PageMark> {
  if (mark.bookId !== bookRef) {
    return mark.resourceId ? mark : { ...mark, resourceId: volumeOfMember(bookRef, mark.bookId) }
  }
  // A mark may have been saved under the collection before its volume was known to be a member book. Such a mark is
  // moved to that book.
  const member = memberBookOf(bookRef, mark.resourceId)
  if (!member) return mark
  const moved = { ...mark, bookId: member, updatedAt: Date.now() }
  await writeMark(moved, false)
  return moved
}

const underOwner = (mark: PageMark) => ({ ...mark, bookId: memberBookOf(mark.bookId, mark.resourceId) ?? mark.bookId })

/** Keeps a copy of a mark whose write may be cut off. The next load of marks stores it. */
export const keepSpareMark = (mark: PageMark) => spareMarks.write(underOwner(mark))

async function restoreSpareMarks() {
  for (const spare of spareMarks.readAll()) {
    const stored = await callMarksDatabase(['marks'], 'readonly', transaction =>
      transaction.objectStore('marks').get(spare.id),
    )
    const isOutdated = stored !== undefined && stored.updatedAt >= spare.updatedAt
    if (isOutdated || (await writeMark(spare, false))) spareMarks.drop(spare.id, spare.updatedAt)
  }
}

/** Resolves to true if the mark was stored on the device. */
export const saveMark = (mark: PageMark) => writeMark(underOwner(mark), false)

export const deleteMark = (mark: PageMark) => writeMark(underOwner({ ...mark, updatedAt: Date.now() }), true)

/** When each mark was deleted in this window. An undo must be dated after that, or the server would refuse it. */
const deletionTimes = new Map<string, number>()

async function writeMark(changed: PageMark, isDeleted: boolean): Promise<boolean> {
  let mark = changed
  try {
    await callMarksDatabase(['marks', 'outbox'], 'readwrite', async transaction => {
      const marks = transaction.objectStore('marks')
      const outbox = transaction.objectStore('outbox')
      // The later change wins, so this one must be dated after the stored one, even if this device's clock is behind the
      // clock of the device that made that one.
      const lastChange = (await marks.get(changed.id))?.updatedAt ?? deletionTimes.get(changed.id) ?? 0
      mark = { ...changed, updatedAt: Math.max(changed.updatedAt, lastChange + 1) }
      // Only the last change of a mark is sent.
      const earlier = (await outbox.getAll()).filter(event => event.entity_id === mark.id)
      await Promise.all([
        ...earlier.map(event => outbox.delete(event.id)),
        isDeleted ? marks.delete(mark.id) : marks.put(mark),
        !isOwnFileMark(mark) && outbox.put(markEvent(mark, isDeleted)),
      ])
    })
  } catch {
    return false
  }
  if (isDeleted) deletionTimes.set(mark.id, mark.updatedAt)
  announceMarksChange(mark.bookId, mark.kind)
  return true
}

const longestText = 4000

function markEvent(mark: PageMark, isDeleted: boolean) {
  const type = mark.kind === 'bookmark' ? 'bookmark' : 'annotation'
  if (isDeleted) return makeOutboxEvent(`${type}.delete`, mark.id, { book_ref: mark.bookId }, mark.updatedAt)
  const payload = {
    book_ref: mark.bookId,
    resource_id: mark.resourceId,
    page: mark.page,
    kind: mark.kind,
    color: mark.color,
    geometry: mark.geometry,
    quote: mark.quote.slice(0, longestText),
    contents: mark.contents.slice(0, longestText),
  }
  return makeOutboxEvent(`${type}.upsert`, mark.id, payload, mark.updatedAt)
}
