import { useEffect, useMemo } from 'react'
import { useCollectionsVersion } from '@/books/store/collections'
import { trackEvent } from '@/core/telemetry/telemetry'
import type { NoteColor } from '../../state/noteColors'
import { restoreRecordings } from '../voice/restoreRecordings'
import {
  addNote,
  findNote,
  hasAdditionUnderWay,
  refreshNoteList,
  removeNote,
  updateNote,
  useNoteLists,
} from './noteLists'
import { flushNoteSaves } from './noteSaves'
import { useNotesUnread } from './notesStore'
import { findRecordings } from './recordingSlices'
import { analyzeNote, isNoteInVolume, type NoteChanges, newNoteId, type StudyNote } from './studyNote'

/** The volume that a reader shows. */
export interface OpenVolume {
  resourceId: string | null
  firstVolumeId: string | null
}

export interface ReaderNotes {
  /** The notes on view: those on the whole book and those of the open volume. */
  notes: StudyNote[]
  onPage: (page: number) => StudyNote[]
  /** Stores an empty note at once and returns its id. */
  create: (page: number | null, x: number, y: number, color: NoteColor) => string
  update: (id: string, changes: NoteChanges) => void
  remove: (id: string) => void
  /** Finds any note of the book, also one that is not on view. */
  get: (id: string | null | undefined) => StudyNote | undefined
}

const noNotes: StudyNote[] = []

/** Returns a book's notes for editing. Without a scope, the notes of all volumes are on view. */
export function useReaderNotes(bookId: string, scope?: OpenVolume | null): ReaderNotes {
  const all = useNoteLists(lists => lists[bookId]) ?? noNotes
  const collections = useCollectionsVersion()
  const isUnread = useNotesUnread()
  useEffect(() => {
    void refreshNoteList(bookId)
    void restoreRecordings(bookId)
    return flushNoteSaves
  }, [bookId, collections, isUnread])

  const isScoped = Boolean(scope)
  const resourceId = scope?.resourceId
  const firstVolumeId = scope?.firstVolumeId
  return useMemo(() => {
    const notes = all.filter(note => !isScoped || note.page === null || isNoteInVolume(note, resourceId, firstVolumeId))
    const pages = new Map<number | null, StudyNote[]>()
    for (const note of notes) pages.set(note.page, [...(pages.get(note.page) ?? []), note])
    return {
      notes,
      onPage: page => pages.get(page) ?? noNotes,
      create: (page, x, y, color) =>
        createNote({ bookId, page, x, y, color, ...(page && resourceId && { resourceId }) }),
      update: updateNote,
      remove: removeNote,
      get: id => all.find(note => note.id === id),
    }
  }, [all, bookId, isScoped, resourceId, firstVolumeId])
}

function createNote(place: Pick<StudyNote, 'bookId' | 'page' | 'resourceId' | 'x' | 'y' | 'color'>) {
  trackEvent('reader_note')
  const now = Date.now()
  const id = newNoteId()
  addNote({ ...place, id, title: '', doc: null, createdAt: now, updatedAt: now })
  return id
}

/** Is called when a note's sheet closes, so that a note that was created and left untouched leaves nothing behind. */
export async function dropEmptyNote(notes: Pick<ReaderNotes, 'remove'>, id: string | null | undefined) {
  if (!id || !isUntouched(id)) return
  // Another window may be recording for this note, or what was recorded for it is about to be restored.
  const recordings = await findRecordings(id)
  if (!recordings.length && isUntouched(id)) notes.remove(id)
}

function isUntouched(id: string) {
  // The list of the last render may lack the latest keystroke.
  const note = findNote(id)
  return note !== undefined && analyzeNote(note).empty && !hasAdditionUnderWay(id)
}

/** Returns the note's number among those of its page and volume, from 1. A note on the whole book has none. */
export function noteNumber(notes: ReaderNotes, note: StudyNote | null | undefined, firstVolumeId?: string | null) {
  if (!note || note.page === null) return undefined
  const neighbours = notes.onPage(note.page).filter(other => isNoteInVolume(other, note.resourceId, firstVolumeId))
  return neighbours.findIndex(other => other.id === note.id) + 1 || undefined
}
