import { create } from 'zustand'
import { createSerialQueue } from '@/core/serialQueue'
import { showToast } from '@/ui/toast/toast'
import { cancelNoteSave, flushNoteSaves, isNoteUnsaved, saveNoteNow, saveNoteSoon } from './noteSaves'
import { deleteNote, keepSpareNote, readBookNotes, spareNotesOf } from './notesStore'
import { watchOtherWindows } from './otherWindows'
import { analyzeNote, type NoteChanges, type NoteNode, type StudyNote } from './studyNote'

// The notes that are being edited, by book. The lists outlive the screens, so that a reader and the book page under it
// never hold different versions of a note, and a file that is stored after its sheet has closed still finds its note.

export const useNoteLists = create<Record<string, StudyNote[]>>(() => ({}))

const listOf = (bookId: string) => useNoteLists.getState()[bookId] ?? []
const byId = (notes: StudyNote[]) => new Map(notes.map(note => [note.id, note]))

export const findNote = (id: string) =>
  Object.values(useNoteLists.getState())
    .flat()
    .find(note => note.id === id)

/** A member book's note can be in two lists: its own book's and the collection's. */
function changeListsWith(id: string, change: (notes: StudyNote[]) => StudyNote[]) {
  const lists = Object.entries(useNoteLists.getState()).filter(([, notes]) => notes.some(note => note.id === id))
  useNoteLists.setState(Object.fromEntries(lists.map(([bookId, notes]) => [bookId, change(notes)])))
}

// If two reads overlapped, the second would take the result of the first for changes made here, and keep it.
const inTurn = createSerialQueue()

/** Reads the book's notes again. Whatever was created, changed or removed here in the meantime stays as it is here. */
export const refreshNoteList = (bookId: string) => inTurn(() => mergeStoredNotes(bookId))

watchOtherWindows(bookId => bookId in useNoteLists.getState() && refreshNoteList(bookId))

/** An open editor starts afresh when it is handed another document object, so an unchanged note keeps its own. */
function withHeldDoc(stored: StudyNote) {
  const held = findNote(stored.id)
  return held?.updatedAt === stored.updatedAt ? { ...stored, doc: held.doc } : stored
}

async function mergeStoredNotes(bookId: string) {
  const before = byId(listOf(bookId))
  const unsavedIds = new Set([...before.keys()].filter(isNoteUnsaved))
  const stored = await readBookNotes(bookId)
  const held = byId(listOf(bookId))
  if (!stored) {
    const others = spareNotesOf(bookId).filter(({ id }) => !held.has(id))
    return useNoteLists.setState({ [bookId]: [...held.values(), ...others] })
  }
  const isNewerHere = (id: string) => unsavedIds.has(id) || held.get(id) !== before.get(id)
  const storedIds = new Set(stored.map(note => note.id))
  useNoteLists.setState({
    [bookId]: [
      ...stored.flatMap(note => (isNewerHere(note.id) ? (held.get(note.id) ?? []) : withHeldDoc(note))),
      ...[...held.values()].filter(note => !storedIds.has(note.id) && isNewerHere(note.id)),
    ],
  })
}

export function addNote(note: StudyNote) {
  useNoteLists.setState({ [note.bookId]: [...listOf(note.bookId), note] })
  void saveNoteNow(note)
}

export function updateNote(id: string, changes: NoteChanges) {
  const note = findNote(id)
  if (!note) return
  // Versions of a note are told apart by this time, so it must rise even if the clock was set back.
  const changed = { ...note, ...changes, updatedAt: Math.max(Date.now(), note.updatedAt + 1) }
  changeListsWith(id, notes => notes.map(other => (other.id === id ? changed : other)))
  saveNoteSoon(changed)
}

export async function removeNote(id: string) {
  const note = findNote(id)
  if (!note) return
  cancelNoteSave(id)
  changeListsWith(id, notes => notes.filter(other => other.id !== id))
  // The database decides which files are still needed, so it must first have every block that was pasted elsewhere.
  flushNoteSaves()
  if ((await deleteNote(note)) || analyzeNote(note).empty) return
  // A note that a full device has not taken into the database was only in its spare copy, which is gone by now.
  keepSpareNote(note)
  showToast.error('یادداشت حذف نشد؛ دوباره امتحان کن.')
  for (const bookId of Object.keys(useNoteLists.getState())) void refreshNoteList(bookId)
}

export function appendNoteBlock(id: string, block: NoteNode) {
  const content = findNote(id)?.doc?.content ?? []
  updateNote(id, { doc: { type: 'doc', content: [...content, block] } })
}

const additions = new Map<string, Promise<unknown>>()

/** Keeps the note from being dropped as empty until the work of adding a block to it has ended. */
export function holdNoteDuring(id: string, work: Promise<unknown>) {
  const all = Promise.allSettled([additions.get(id), work]).then(() => {
    if (additions.get(id) === all) additions.delete(id)
  })
  additions.set(id, all)
}

export const hasAdditionUnderWay = (id: string) => additions.has(id)
