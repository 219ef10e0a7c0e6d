/*
 * Opens the note sheet on request and keeps just the id of the open note, not the note. A request
 * either names a note or asks for a new one, `handleRequest` turns it into `openId`, and the note
 * itself is looked up in `useReaderNotes` on each render. Changes and deletion go back to those
 * same notes, and closing also lets an empty note be dropped.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { BookVolume } from '@/core/nav/bookRecord'
import { PrintedPageScope } from '../state/printedPages'
import { NoteSheet, type NoteSheetProps } from './NoteSheet'
import { readNoteLeftOpen, rememberOpenNote } from './store/noteLeftOpen'
import { loadBookNotes } from './store/notesStore'
import { dropEmptyNote, noteNumber, useReaderNotes } from './store/useReaderNotes'

/** The host raises the nonce for each new request. */
export type NoteRequest = { create: true; nonce: number } | { id: string; nonce: number }

interface BookNoteEditorProps extends Pick<NoteSheetProps, 'onJumpToPage' | 'onOpenAttachment'> {
  bookId: string
  request: NoteRequest | null
  printedPageStart: number | null | undefined
  volumes?: BookVolume[]
}

/** The note sheet for the screens of a book outside the reader. It stays mounted and opens one note per request. */
export function BookNoteEditor({ bookId, request, printedPageStart, volumes, ...actions }: BookNoteEditorProps) {
  const notes = useReaderNotes(bookId)
  const [openId, setOpenId] = useState<string | null>(null)
  const note = notes.get(openId)
  const firstVolumeId = volumes?.[0]?.resourceId ?? null

  // The effect runs again whenever the page is uncovered, which must not repeat the request.
  const handledNonce = useRef<number>(undefined)
  const handleRequest = useEffectEvent(() => {
    if (!request || request.nonce === handledNonce.current) return
    // Noted before the work starts, so a second run during the loading in `openNewNote` can't
    // create another note.
    handledNonce.current = request.nonce
    if ('id' in request) setOpenId(request.id)
    else void openNewNote()
  })
  useEffect(() => handleRequest(), [request?.nonce])
  useEffect(() => (openId ? rememberOpenNote(openId) : undefined), [openId])

  async function openNewNote() {
    // A note left open is taken up again only if it is among this book's notes, since the
    // remembered id may belong to another book or to a deleted note. Otherwise a new one is
    // created.
    const leftId = readNoteLeftOpen()
    const isThere = leftId !== null && (await loadBookNotes(bookId)).some(({ id }) => id === leftId)
    setOpenId(isThere ? leftId : notes.create(null, 0, 0, 'amber'))
  }

  return (
    <PrintedPageScope printedPageStart={printedPageStart} volumes={volumes} resourceId={firstVolumeId}>
      <NoteSheet
        {...actions}
        note={note}
        number={noteNumber(notes, note, firstVolumeId)}
        onChange={changes => note && notes.update(note.id, changes)}
        onDelete={() => {
          if (note) notes.remove(note.id)
          setOpenId(null)
        }}
        onClose={() => {
          dropEmptyNote(notes, openId)
          setOpenId(null)
        }}
      />
    </PrintedPageScope>
  )
}
