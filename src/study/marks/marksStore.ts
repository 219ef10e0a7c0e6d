import { collectionBookIds, collectionsContaining, memberBookOf, volumeOfMember } from '@/books/store/collections'
import { createEmitter } from '@/core/emitter'
import { makeOutboxEvent } from '../data/records/outboxEvent'
import { openMarksDatabase } from './marksDatabase'
import { isOwnFileMark, type PageMark } from './pageMark'

// This module stores the student's marks on the device. A change and its outbox event are written in one transaction.

// Change notifications

const changes = createEmitter<string>()
let channel: BroadcastChannel | undefined

function openChannel() {
  if (channel || typeof BroadcastChannel === 'undefined') return channel
  channel = new BroadcastChannel('velmor-marks')
  channel.onmessage = ({ data }) => changes.emit(String(data))
  return channel
}

/**
 * Notifies the listeners in all windows. A collection shows the marks of its member books, so the collections that
 * contain the book are announced too.
 */
export function announceMarksChange(bookRef: string) {
  for (const ref of collectionsContaining(bookRef)) {
    changes.emit(ref)
    openChannel()?.postMessage(ref)
  }
}

/**
 * Calls the listener with the ref of each book whose marks change, in this window or another. Returns a function that
 * unsubscribes.
 */
export function subscribeMarks(listener: (bookRef: string) => void): () => void {
  openChannel()
  return changes.subscribe(listener)
}

// Reading and writing

/** Returns the marks of a book and, for a collection, those of its members. Returns none if the database fails. */
export async function loadBookMarks(bookRef: string): Promise<PageMark[]> {
  try {
    const database = await openMarksDatabase()
    const lists = await Promise.all(
      collectionBookIds(bookRef).map(id => database.getAllFromIndex('marks', 'by-book', id)),
    )
    return await Promise.all(lists.flat().map(mark => placeMark(mark, bookRef)))
  } catch {
    return []
  }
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

/** Resolves to true if the mark was stored on the device. */
export const saveMark = (mark: PageMark) => writeMark(underOwner(mark), false)

export const deleteMark = (mark: PageMark) => writeMark(underOwner({ ...mark, updatedAt: Date.now() }), true)

async function writeMark(changed: PageMark, isDeleted: boolean): Promise<boolean> {
  let mark = changed
  try {
    const database = await openMarksDatabase()
    const transaction = database.transaction(['marks', 'outbox'], 'readwrite')
    const marks = transaction.objectStore('marks')
    const outbox = transaction.objectStore('outbox')
    // The later change wins, so this one must be dated after the stored one, even if this device's clock is behind the
    // clock of the device that made that one.
    const known = await marks.get(changed.id)
    if (known && known.updatedAt >= changed.updatedAt) mark = { ...changed, updatedAt: known.updatedAt + 1 }
    // Only the last change of a mark is sent.
    const earlier = (await outbox.getAll()).filter(event => event.entity_id === mark.id)
    await Promise.all([
      ...earlier.map(event => outbox.delete(event.id)),
      isDeleted ? marks.delete(mark.id) : marks.put(mark),
      !isOwnFileMark(mark) && outbox.put(markEvent(mark, isDeleted)),
      transaction.done,
    ])
  } catch {
    return false
  }
  announceMarksChange(mark.bookId)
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
