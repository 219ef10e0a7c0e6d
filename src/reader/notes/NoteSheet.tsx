/*
 * Shows one note in a drawer, with a header and an editor body that is loaded on its own. The host
 * owns the note: giving one opens the sheet and taking it away closes it, while `last` keeps what
 * to draw during the slide. Edits go to the host's `onChange` while the sheet is open and straight
 * to `updateNote` after that. Jumping to a page and opening an attachment close the sheet first.
 */
import { useState } from 'react'
import { ErrorBoundary } from '@/core/launch/ErrorBoundary'
import { lateComponent } from '@/core/launch/lateComponent'
import type { NoteAttachment } from '@/core/nav/navEntry'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { ScreenFailure } from '@/ui/surfaces/ScreenFailure'
import { NoteHeader } from './sheet/NoteHeader'
import { updateNote } from './store/noteLists'
import type { NoteChanges, StudyNote } from './store/studyNote'

const NoteBody = lateComponent(() => import('./sheet/NoteBody').then(file => file.NoteBody), {
  when: 'use',
  Failure: ({ trouble, onRetry }) => <ScreenFailure trouble={trouble} onRetry={onRetry} />,
})

export interface NoteSheetProps {
  /** The sheet is open while there is a note. */
  note: StudyNote | null | undefined
  /** The note's number among those of its page. */
  number?: number | null
  onClose: () => void
  onChange: (changes: NoteChanges) => void
  onDelete: () => void
  onJumpToPage?: (page: number, resourceId: string | null) => void
  onOpenAttachment?: (attachment: NoteAttachment) => void
}

export function NoteSheet({
  note,
  number,
  onClose,
  onChange,
  onDelete,
  onJumpToPage,
  onOpenAttachment,
}: NoteSheetProps) {
  // The sheet goes on showing its last note while it slides away.
  const [last, setLast] = useState({ note, number })
  // Setting state during render makes React render again at once, before the old note is drawn.
  // The comparison stops this from looping, and a missing note is skipped so that `last` keeps the
  // previous one and its number.
  if (note && (note !== last.note || number !== last.number)) setLast({ note, number })
  const shown = last.note
  const isOpen = Boolean(note)

  function closeAnd<Args extends unknown[]>(action: (...args: Args) => void) {
    // `onClose` runs first, so the host has been told to let go of the note when the action
    // starts.
    return (...args: Args) => {
      onClose()
      action(...args)
    }
  }

  return (
    <StudyDrawer
      open={isOpen}
      onOpenChange={next => !next && onClose()}
      title="یادداشت هوشمند"
      layer={210}
      topOffset={26}
      virtualKeyboardAware
    >
      {shown && (
        <div key={shown.id} inert={!isOpen} className="flex min-h-0 flex-1 flex-col">
          <NoteHeader
            key={String(isOpen)}
            note={shown}
            number={last.number}
            onColor={color => onChange({ color })}
            onDelete={onDelete}
            onJumpToPage={onJumpToPage && closeAnd(onJumpToPage)}
            onClose={onClose}
          />
          <ErrorBoundary place="note_editor" fallback={retry => <ScreenFailure trouble="broken" onRetry={retry} />}>
            <NoteBody
              note={shown}
              isOpen={isOpen}
              // A stored file or the keyboard's last word can arrive when the host has already let go of the note.
              onChange={isOpen ? onChange : changes => updateNote(shown.id, changes)}
              onOpenAttachment={onOpenAttachment && closeAnd(onOpenAttachment)}
            />
          </ErrorBoundary>
        </div>
      )}
    </StudyDrawer>
  )
}
