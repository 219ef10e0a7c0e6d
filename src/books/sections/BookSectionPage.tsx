/*
 * Joins a section's screen to the book's resources and to the note editor. One state value links
 * the two: the screen's callbacks set a note request, and the editor is drawn from it beside the
 * screen. Nothing here sets the request back to null, so the editor stays mounted after the first
 * request.
 */
import { useState } from 'react'
import { lateComponent } from '@/core/launch/lateComponent'
import type { NoteAttachment } from '@/core/nav/navEntry'
import type { NoteRequest } from '@/reader/notes/BookNoteEditor'
import { BookSectionScreen, type BookSectionScreenProps } from './BookSectionScreen'
import { useBookResources } from './useBookResources'

const BookNoteEditor = lateComponent(() => import('@/reader/notes/BookNoteEditor').then(file => file.BookNoteEditor), {
  when: 'idle',
})

interface BookSectionPageProps extends Omit<BookSectionScreenProps, 'resources' | 'onOpenNote' | 'onNewNote'> {
  onOpenAttachment: (attachment: NoteAttachment) => void
}

/** Gives a section's screen the book's resources and the note editor. */
export function BookSectionPage({ onOpenAttachment, ...screen }: BookSectionPageProps) {
  const { book, section, param, controller } = screen
  const resources = useBookResources(controller, book.id)
  const isHereToWrite = section === 'mine' && param === 'note'
  // Arriving at `mine` with the param `note` starts with a request, so the editor is there from
  // the first render. The initial value counts on mount only; a later change of `param` opens
  // nothing.
  const [request, setRequest] = useState<NoteRequest | null>(isHereToWrite ? { create: true, nonce: 1 } : null)
  // One above the current request: 1 when there is none, 2 after that. Asking for the same note
  // twice therefore still gives the editor a different request.
  const nonce = (request?.nonce ?? 0) + 1
  return (
    <>
      <BookSectionScreen
        {...screen}
        resources={resources}
        onOpenNote={id => setRequest({ id, nonce })}
        onNewNote={() => setRequest({ create: true, nonce })}
      />
      {request && (
        <BookNoteEditor
          bookId={book.id}
          request={request}
          printedPageStart={book.printedPageStart}
          volumes={book.volumes}
          onJumpToPage={controller.handleRead}
          onOpenAttachment={onOpenAttachment}
        />
      )}
    </>
  )
}
