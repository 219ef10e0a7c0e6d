import { create } from 'zustand'
import { collectionBookIds, collectionsContaining, ownerBookOf, volumeOfMember } from '@/books/store/collections'
import { createEmitter } from '@/core/emitter'
import { canReadStored } from '@/core/storage/localStore'
import { fromStoredNote } from './legacyNote'
import { notesDatabase } from './notesDatabase'
import { isOnlyWindow, tellOtherWindows, watchOtherWindows } from './otherWindows'
import { noteOfSlice } from './recordingSlices'
import { spareNotes } from './spareNotes'
import { assetIdsOf, compareNotes, type NoteAsset, type StudyNote } from './studyNote'

// No function of this file rejects. Those that write return whether the write succeeded.

const { attempt } = notesDatabase
const changes = createEmitter<string>()
watchOtherWindows(changes.emit)

/** After each write of any window, the listener gets the id of the note's book and of every collection that contains it. */
export const subscribeNotes = changes.subscribe

/**
 * The files that this page has stored or shown. One of them may be in no stored note and still be needed: its block can
 * be about to be inserted, on the clipboard, or one undo away.
 */
const assetsInUse = new Set<string>()
const isLeftover = (assetId: string) => isOnlyWindow() && canReadStored() && !assetsInUse.has(assetId)

const ownerOf = (note: StudyNote) => (note.page === null ? note.bookId : ownerBookOf(note.bookId, note.resourceId))

const withOwner = (note: StudyNote) => ({ ...note, bookId: ownerOf(note) })

function announce(note: StudyNote) {
  const bookIds = collectionsContaining(ownerOf(note))
  for (const bookId of bookIds) changes.emit(bookId)
  tellOtherWindows(bookIds)
}

/** True after a read has failed, until one succeeds. A phone without any room left doesn't let the app read its notes. */
export const useNotesUnread = create<boolean>(() => false)

/** Returns the notes of a book and of its member books, sorted, or null if they can't be read. */
export async function readBookNotes(bookId: string) {
  const notes = await readStoredNotes(bookId)
  useNotesUnread.setState(notes === null)
  return notes
}

const readStoredNotes = (bookId: string) =>
  attempt(async database => {
    const spares = spareNotesOf(bookId)
    for (const spare of spares) void restoreSpare(spare)
    const byBook = database.transaction('notes').store.index('by-book')
    const stored = await Promise.all(collectionBookIds(bookId).map(id => byBook.getAll(id)))
    const notes = newestVersions([...stored.flat().map(fromStoredNote), ...spares])
    const placed = notes.map(note => (note.bookId === bookId ? moveToOwner(note) : placeInCollection(note, bookId)))
    return (await Promise.all(placed)).sort(compareNotes)
  })

function newestVersions(versions: StudyNote[]) {
  const oldestFirst = [...versions].sort((a, b) => a.updatedAt - b.updatedAt)
  return [...new Map(oldestFirst.map(note => [note.id, note])).values()]
}

/** Counts the notes of all books, also those that a full device has not taken into the database. */
export async function countNotes() {
  const stored = (await attempt(database => database.getAllKeys('notes'))) ?? []
  return new Set([...stored, ...spareNotes.readAll().map(({ id }) => id)]).size
}

/** Keeps a copy of a note whose write has failed or may be cut off. The next read of its book takes it up. */
export function keepSpareNote(note: StudyNote) {
  spareNotes.write(withOwner(note))
  // A window that is being closed doesn't live to announce its write, and a write that has failed was announced too early.
  announce(note)
}

const restoreSpare = (spare: StudyNote) =>
  attempt(async database => {
    const { store, done } = database.transaction('notes', 'readwrite')
    const restoring = store.get(spare.id).then(async stored => {
      if (!stored || stored.updatedAt < spare.updatedAt) await store.put(spare)
    })
    await Promise.all([restoring, done])
    spareNotes.drop(spare.id, spare.updatedAt)
  })

/** Returns the notes that the database may not have, and that can be read without it. */
export function spareNotesOf(bookId: string) {
  const bookIds = collectionBookIds(bookId)
  return spareNotes.readAll().filter(spare => bookIds.includes(spare.bookId))
}

export const loadBookNotes = async (bookId: string) => (await readBookNotes(bookId)) ?? spareNotesOf(bookId)

/** A member's page note without a volume would otherwise be shown in the collection's first volume. */
function placeInCollection(note: StudyNote, collectionId: string): StudyNote {
  if (note.page === null || note.resourceId) return note
  const resourceId = volumeOfMember(collectionId, note.bookId)
  return resourceId ? { ...note, resourceId } : note
}

/** Moves a note that was stored before the device knew the collection's members. */
async function moveToOwner(note: StudyNote): Promise<StudyNote> {
  const bookId = ownerOf(note)
  if (bookId === note.bookId) return note
  await attempt(async database => {
    // The note is read again, because it may have been edited or deleted since the list was read.
    const { store, done } = database.transaction('notes', 'readwrite')
    await Promise.all([store.get(note.id).then(latest => latest && store.put({ ...latest, bookId })), done])
  })
  return { ...note, bookId }
}

/** Writes the note without telling anybody. */
export const writeNote = (note: StudyNote) =>
  attempt(async database => {
    const transaction = database.transaction('notes', 'readwrite')
    const put = transaction.store.put(withOwner(note))
    // A page that is being closed doesn't live to see the put succeed, which an automatic commit would wait for.
    transaction.commit?.()
    return Promise.all([put, transaction.done])
  })

export async function saveNote(note: StudyNote) {
  const saved = await writeNote(note)
  if (saved) spareNotes.drop(note.id, note.updatedAt)
  announce(note)
  return saved !== null
}

/**
 * Deletes the note together with the files that no other note refers to. That includes files left over from blocks that
 * were removed from any note earlier, unless another window is open: there they may still be one undo away.
 */
export async function deleteNote(note: StudyNote) {
  spareNotes.drop(note.id)
  const deleted = await attempt(database => {
    const transaction = database.transaction(['notes', 'assets'], 'readwrite')
    const notes = transaction.objectStore('notes')
    const assets = transaction.objectStore('assets')
    const work = async () => {
      const [, others, assetIds] = await Promise.all([notes.delete(note.id), notes.getAll(), assets.getAllKeys()])
      const kept = [...others.map(fromStoredNote), ...spareNotes.readAll()]
      // No document refers to the slices of a recording. They are needed for as long as their note exists.
      const neededBy = (other: StudyNote) => [other.id, ...assetIdsOf(other.doc)]
      const referred = new Set(kept.flatMap(neededBy))
      const own = new Set(neededBy(note))
      const unused = assetIds.filter(id => {
        const need = noteOfSlice(id) ?? id
        return !referred.has(need) && (own.has(need) || isLeftover(id))
      })
      await Promise.all(unused.map(id => assets.delete(id)))
    }
    return Promise.all([work(), transaction.done])
  })
  announce(note)
  return deleted !== null
}

export async function saveNoteAsset(asset: NoteAsset) {
  assetsInUse.add(asset.id)
  return (await attempt(database => database.put('assets', asset))) !== null
}

export async function loadNoteAsset(assetId: string) {
  assetsInUse.add(assetId)
  return (await attempt(database => database.get('assets', assetId))) ?? null
}
