/*
 * Shows the study notes and the page marks of the open book in one panel, with a button for adding
 * a note. NotesPanel decides between the list and the empty state, and NotesList turns both kinds
 * of entry into the same NotesPanelRow, study notes first. The two kinds are deleted differently:
 * a study note needs a second tap, which confirmingId keeps track of, while a mark goes at the
 * first tap that takingRow lets through. Going to a mark or adding a note closes the panel when it
 * is a sheet.
 */
import { type MouseEvent, type ReactNode, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { MissingMarks } from '@/study/marks/MissingMarks'
import { useMarksArrival } from '@/study/marks/marksArrival'
import { takingRow, useStrayTap } from '@/ui/activity/strayTaps'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { useGrowingList } from '@/ui/surfaces/useGrowingList'
import { type Annotation, markListLabels, toMarkListItem } from '../marks/annotationRecord'
import { MissingNotes } from '../notes/MissingNotes'
import { NoteKindIcon } from '../notes/NoteKindIcon'
import { useNotesUnread } from '../notes/store/notesStore'
import { analyzeNote, noteSummary, type StudyNote } from '../notes/store/studyNote'
import { type NoteColor, noteColors } from '../state/noteColors'
import { usePrintedPages } from '../state/printedPages'
import { closeAfterJump, PanelContainer, type PanelProps } from './PanelContainer'

interface NotesPanelProps extends PanelProps {
  bookId: string
  /** The book whose marks are synced. It is null for the student's own file. */
  syncedBook: string | null
  studyNotes: StudyNote[]
  /** The oldest comes first. */
  annotations: Annotation[]
  /**
   * Opening a note doesn't close the panel from here, unlike a jump to a mark, so that is up to
   * the caller.
   */
  onOpenNote: (id: string) => void
  onRemoveNote: (id: string) => void
  onRemoveMark: (id: string) => void
  onJumpTo: (page: number) => void
  onAdd: () => void
}

/** Lists everything that the student has put into the open book. */
export function NotesPanel(props: NotesPanelProps) {
  const { open, docked, bookId, syncedBook, onClose } = props
  const count = props.studyNotes.length + props.annotations.length
  const isUnread = useNotesUnread()
  // A count of 0 isn't enough, since marks may still be on their way or notes may be unread. Until
  // both are settled, the subtitle stays blank instead of claiming that there is nothing.
  const isEmpty = useMarksArrival(syncedBook) === 'here' && !isUnread && count === 0
  // The note is asked for first, and then the panel gets out of the way if it covers the page.
  function add() {
    props.onAdd()
    closeAfterJump(props)
  }
  return (
    <PanelContainer open={open} docked={docked} onClose={onClose} side="end" title="یادداشت‌ها" maxHeight="86%">
      <SheetHeader
        title="یادداشت‌ها و نشانه‌ها"
        subtitle={isEmpty ? 'هنوز چیزی نیست' : count > 0 && `${toPersianDigits(count)} مورد در این کتاب`}
        onClose={onClose}
      />
      {count > 0 ? (
        <NotesList {...props} />
      ) : (
        <div className="flex-1 px-3">
          <MissingNotes bookId={bookId}>
            <MissingMarks bookRef={syncedBook}>
              <EmptyState
                visual={<Icon name="note" size={34} className="text-faint" />}
                title="هنوز چیزی علامت نزدی"
                body="با هایلایت یا یادداشت، نکته‌های مهمو همینجا جمع کن."
              />
            </MissingMarks>
          </MissingNotes>
        </div>
      )}
      <footer className="border-line border-t px-4.5 pt-3 pb-[max(14px,var(--study-safe-area-bottom))]">
        <Button block variant="tonal" icon={<Icon name="plus" size={18} />} onClick={add}>
          یادداشت تازه روی صفحه
        </Button>
      </footer>
    </PanelContainer>
  )
}

function NotesList(props: NotesPanelProps) {
  const numbering = usePrintedPages()
  // Holds a single id, so at most one note waits for its confirming tap.
  const [confirmingId, setConfirmingId] = useState<string | null>(null)
  // The check is tied to confirmingId, because the delete button changes its meaning under the
  // finger when that id changes.
  const isStrayTap = useStrayTap(confirmingId)
  // The newest mark comes first. toReversed makes a copy, so the caller's array keeps its order.
  // The list grows in steps of 40, which spares a book with many marks from rendering them all at
  // once.
  const [shown, list] = useGrowingList(props.annotations.toReversed(), { step: 40 })

  // A null page means that the note belongs to the whole book. Otherwise the note's own resourceId
  // selects the numbering, since it may lie in another volume than the open one.
  const placeOf = ({ page, resourceId }: StudyNote) =>
    page === null ? 'کل کتاب' : `صفحهٔ ${numbering.of(resourceId).label(page, 'آغازین')}`

  // The first tap asks and the second deletes. If note A is waiting and the student taps the trash
  // of note B, the question moves to B and nothing is deleted; another tap on B then removes it.
  function removeNote(id: string, event: MouseEvent) {
    if (id !== confirmingId) return setConfirmingId(id)
    // A stray tap leaves the question standing, so a later tap can still delete the note.
    if (isStrayTap(event, 'final')) return
    // The question is cleared before the removal, so no id of a removed note is left waiting.
    setConfirmingId(null)
    props.onRemoveNote(id)
  }

  return (
    <ScrollColumn className="gap-1.5 px-3">
      {props.studyNotes.map(note => (
        <NotesPanelRow
          key={note.id}
          color={note.color}
          title={note.title.trim() || noteSummary(note) || 'یادداشت خالی'}
          meta={`یادداشت هوشمند • ${placeOf(note)}`}
          glyphs={analyzeNote(note).kinds.map(kind => <NoteKindIcon key={kind} kind={kind} size={13} />)}
          confirming={note.id === confirmingId}
          onOpen={() => props.onOpenNote(note.id)}
          onRemove={event => removeNote(note.id, event)}
        />
      ))}
      <div ref={list} className="contents">
        {shown
          .flatMap(annotation => toMarkListItem(annotation) ?? [])
          .map(({ id, kind, page, quote, color }) => (
            <NotesPanelRow
              key={id}
              color={color}
              title={quote || markListLabels[kind]}
              meta={`${markListLabels[kind]} • صفحهٔ ${numbering.label(page, 'آغازین')}`}
              onOpen={() => {
                // The jump takes the page as stored; the printed number in the row's text is for
                // reading only.
                props.onJumpTo(page)
                closeAfterJump(props)
              }}
              onRemove={takingRow(() => props.onRemoveMark(id))}
            />
          ))}
      </div>
      <MissingNotes bookId={props.bookId} />
      <MissingMarks bookRef={props.syncedBook} />
    </ScrollColumn>
  )
}

interface NotesPanelRowProps {
  color: NoteColor
  title: string
  meta: string
  /**
   * Study notes pass icons for the kinds of content they have. Marks leave this out.
   */
  glyphs?: ReactNode
  /** The next tap on the delete button deletes. */
  confirming?: boolean
  onOpen: () => void
  /**
   * The event is passed along because the check for stray taps needs it.
   */
  onRemove: (event: MouseEvent) => void
}

/**
 * Opening and deleting are two buttons side by side. Nested in one another they would be invalid
 * HTML, and a tap on the trash would also open the entry.
 */
function NotesPanelRow({ color, title, meta, glyphs, confirming, onOpen, onRemove }: NotesPanelRowProps) {
  return (
    <div className="flex items-center rounded-vm-md bg-raised pe-1.5 inset-ring inset-ring-line">
      <button type="button" onClick={onOpen} className="flex min-w-0 flex-1 gap-2.5 p-2.5 text-start">
        <span className="w-1 shrink-0 rounded-full" style={{ background: noteColors[color].value }} />
        <span className="min-w-0">
          <span className="wrap-anywhere line-clamp-2 font-bold text-[13px] text-ink leading-[1.8]">{title}</span>
          <span className="flex flex-wrap items-center gap-x-1.5 text-[11px] text-mut">
            {meta}
            {glyphs}
          </span>
        </span>
      </button>
      <button
        type="button"
        aria-label={confirming ? 'مطمئنی؟ دوباره بزن تا پاک بشه' : 'حذف'}
        data-final
        onClick={onRemove}
        className={`press-94 flex h-10 shrink-0 items-center gap-1 rounded-vm-sm px-3 font-extrabold text-[12px] ${confirming ? 'bg-danger-quiet text-danger' : 'text-faint hover:text-danger'}`}
      >
        <Icon name="trash" size={16} />
        {confirming && 'حذف؟'}
      </button>
    </div>
  )
}
