import { type ReactNode, useEffect, useMemo, useState } from 'react'
import { flushReadingPositionNotices } from '@/books/store/readingVersion'
import { firstVolumeId, resolveVolumeId } from '@/books/store/volumes'
import type { BookRecord } from '@/core/nav/bookRecord'
import { type OpenVolume, type ReaderNotes, useReaderNotes } from './store/useReaderNotes'

export interface ReaderNotesProps {
  notes: ReaderNotes
  /** The id of the note whose sheet is open. */
  openNote: string | null
  onOpenNote: (id: string | null) => void
  /** It is null for a file that is not a volume of the book. */
  openVolume: OpenVolume | null
}

interface ReaderNotesHostProps {
  book: BookRecord
  resourceId: string | null
  isBookFile: boolean
  /** Renders the reader's shell, or its placeholder while there is no document. */
  children: (props: ReaderNotesProps) => ReactNode
}

/** Gives a reader the notes of its book and volume, and keeps track of the note that is open. */
export function ReaderNotesHost({ book, resourceId, isBookFile, children }: ReaderNotesHostProps) {
  const volumeId = resolveVolumeId(book, resourceId)
  const firstId = firstVolumeId(book)
  const openVolume = useMemo(
    () => (isBookFile ? { resourceId: volumeId, firstVolumeId: firstId } : null),
    [isBookFile, volumeId, firstId],
  )
  const notes = useReaderNotes(book.id, openVolume)
  const [openNote, onOpenNote] = useState<string | null>(null)
  useEffect(() => flushReadingPositionNotices, [])
  return children({ notes, openNote, onOpenNote, openVolume })
}
