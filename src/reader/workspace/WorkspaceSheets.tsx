/*
 * Connects the note and capture sheets to the workspace's props, which hold the state that they
 * show. Changes and closing go back through callbacks there, and a jump from a note ends either in
 * the host's textbook or in `openBookPage`.
 */
import { firstVolumeId } from '@/books/store/volumes'
import { afterDrawerBack } from '@/core/history/drawerHistory'
import { CaptureSheet } from '../capture/CaptureSheet'
import { NoteSheet } from '../notes/NoteSheet'
import { dropEmptyNote, noteNumber } from '../notes/store/useReaderNotes'
import type { WorkspaceProps } from './workspaceProps'

/**
 * Goes to a page of the textbook, which may be in another volume than the open file. Without a page, the host picks
 * one.
 */
export function openBookPage(props: WorkspaceProps, page: number | null, volumeId: string | null) {
  const { openVolume, onOpenVolume, pages } = props
  // Where the host can't open volumes, the page number is applied to the open file. With the
  // volume already open and no page given, nothing happens.
  if (volumeId && volumeId !== openVolume?.resourceId && onOpenVolume) onOpenVolume(volumeId, page)
  else if (page !== null) pages.goToPage(page)
}

export function WorkspaceNoteSheet(props: WorkspaceProps) {
  const { book, notes, openNote, onOpenNote, isBookFile, onOpenTextbookPage, onOpenAttachment } = props
  const note = notes.get(openNote)

  function jumpToPage(page: number, resourceId: string | null) {
    // A jump that names no volume counts as one into the book's first volume.
    const volumeId = resourceId ?? firstVolumeId(book)
    if (!isBookFile && onOpenTextbookPage) onOpenTextbookPage(page, volumeId)
    else openBookPage(props, page, volumeId)
  }

  return (
    <NoteSheet
      note={note}
      number={noteNumber(notes, note, firstVolumeId(book))}
      onChange={changes => note && notes.update(note.id, changes)}
      onDelete={() => {
        if (note) notes.remove(note.id)
        onOpenNote(null)
      }}
      onClose={() => {
        dropEmptyNote(notes, openNote)
        onOpenNote(null)
      }}
      onJumpToPage={jumpToPage}
      onOpenAttachment={attachment => afterDrawerBack(() => onOpenAttachment(attachment))}
    />
  )
}

export function WorkspaceCaptureSheet({ state, dispatch, capture, onClearCapture, onAskAI }: WorkspaceProps) {
  function ask() {
    onClearCapture()
    // `capture` is still the value from this render, so its image and page are at hand even after
    // the clearing above.
    if (capture) onAskAI?.(capture.image, capture.page)
  }

  return (
    <CaptureSheet
      image={capture?.image ?? null}
      pageNumber={capture?.page ?? 1}
      onClose={onClearCapture}
      onRetake={() => {
        onClearCapture()
        if (state.tool !== 'snapshot') dispatch({ type: 'setTool', tool: 'snapshot' })
      }}
      onAskAI={onAskAI && ask}
    />
  )
}
