/*
 * Loads a book's notes into component state, and loads them again when the store reports a change
 * to that book. The effect also starts over when the collections or the unread flag change. The
 * loaded notes carry their book's id, so after a switch the old book's notes are not returned for
 * the new one.
 */
import { useEffect, useState } from 'react'
import { useCollectionsVersion } from '@/books/store/collections'
import { restoreRecordings } from '../voice/restoreRecordings'
import { loadBookNotes, subscribeNotes, useNotesUnread } from './notesStore'
import type { StudyNote } from './studyNote'

const noNotes: StudyNote[] = []

/** Returns the stored notes of a book for screens that only list them. It follows their changes. */
export function useBookNotes(bookId: string | null | undefined) {
  const [loaded, setLoaded] = useState<{ bookId: string; notes: StudyNote[] }>()
  const collections = useCollectionsVersion()
  const isUnread = useNotesUnread()
  useEffect(() => {
    if (!bookId) return
    // Loads can overlap, and only the latest may set the state. The cleanup raises the count too,
    // so a load that is still under way then sets nothing.
    let latest = 0
    const load = async () => {
      const turn = ++latest
      const notes = await loadBookNotes(bookId)
      if (turn === latest) setLoaded({ bookId, notes })
    }
    void load()
    void restoreRecordings(bookId)
    const stop = subscribeNotes(changed => changed === bookId && load())
    return () => {
      latest++
      stop()
    }
  }, [bookId, collections, isUnread])
  const ready = loaded !== undefined && loaded.bookId === bookId
  return { notes: ready ? loaded.notes : noNotes, ready }
}
