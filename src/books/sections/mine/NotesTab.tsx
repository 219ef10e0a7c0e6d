/*
 * Lists a book's notes below a button for writing a new one. Each note turns into a row with its
 * chapter and the day of its last change, and pressing it reports the note's id upwards. A null
 * list shows just the button, which keeps loading apart from having no notes.
 */
import { joinParts } from '@/core/format/lines'
import { formatRelativeDay } from '@/core/format/times'
import { useLocalDay } from '@/core/time/useLocalDay'
import { MissingNotes } from '@/reader/notes/MissingNotes'
import { noteSummary, type StudyNote } from '@/reader/notes/store/studyNote'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import { ToneIcon } from '../../controls/ToneIcon'
import { StaggeredColumn } from '../StaggeredColumn'
import { DashedButton } from './DashedButton'
import { EntryRow } from './EntryRow'
import type { EntryPlaces } from './entryPlaces'

interface NotesTabProps {
  bookId: string
  /** Null while the notes are being read from the device. */
  notes: readonly StudyNote[] | null
  places: EntryPlaces
  /**
   * Receives the id alone, so the caller looks up the note itself.
   */
  onOpenNote: (noteId: string) => void
  onNewNote: () => void
}

export function NotesTab({ bookId, notes, places, onOpenNote, onNewNote }: NotesTabProps) {
  // Passed to the day formatter so that all rows are measured against the same day.
  const today = useLocalDay()
  // The title is trimmed, so one made of spaces counts as absent. The text falls back in two
  // steps: without a summary, a titled note gets an empty text, which the row leaves out, and an
  // untitled one gets the placeholder, so no row is blank.
  return (
    <StaggeredColumn>
      <DashedButton icon="plus" title="یادداشت تازه بنویس" onClick={onNewNote} />
      {notes?.map(note => (
        <EntryRow
          key={note.id}
          color={note.color}
          title={note.title.trim()}
          text={noteSummary(note) || (note.title.trim() ? '' : 'یادداشت خالی')}
          lines={2}
          meta={joinParts([places.chapterLabelOf(note), formatRelativeDay(note.updatedAt, today)])}
          page={places.printedPageOf(note)}
          onOpen={() => onOpenNote(note.id)}
        />
      ))}
      {notes && (
        <MissingNotes bookId={bookId}>
          {!notes.length && (
            <EmptyState
              visual={<ToneIcon icon="mine" tone="gold" size={56} />}
              title="هنوز یادداشتی نداری"
              body="هرچه وسط خواندن باید یادت بماند، اینجا یا در ریدر روی همان صفحه بنویس."
            />
          )}
        </MissingNotes>
      )}
    </StaggeredColumn>
  )
}
