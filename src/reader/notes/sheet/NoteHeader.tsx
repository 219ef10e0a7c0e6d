/*
 * Builds the header of the note sheet: a title, a link to the note's page, and the controls for
 * colour and deletion. Deleting takes two steps, with a local flag that swaps the controls for a
 * cancel and a delete button. All changes to the note itself are left to the parent's callbacks.
 */
import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import type { NoteColor } from '../../state/noteColors'
import { usePrintedPages } from '../../state/printedPages'
import type { StudyNote } from '../store/studyNote'
import { NoteColorPicker } from './NoteColorPicker'

interface NoteHeaderProps {
  note: StudyNote
  /**
   * Without a number, or with 0, the title is the bare word for a note.
   */
  number?: number | null
  onColor: (color: NoteColor) => void
  onDelete: () => void
  /**
   * When it is missing, the page is still shown, but its button is disabled and has no arrow.
   */
  onJumpToPage?: (page: number, resourceId: string | null) => void
  onClose: () => void
}

export function NoteHeader({ note, number, onColor, onDelete, onJumpToPage, onClose }: NoteHeaderProps) {
  const [isConfirming, setIsConfirming] = useState(false)
  // The default turns an undefined resourceId into null, the one empty value that the page link
  // and the callback take.
  const { page, resourceId = null } = note
  return (
    <SheetHeader
      title={number ? `یادداشت ${toPersianDigits(number)}` : 'یادداشت'}
      subtitle={
        page !== null && (
          <PageLink
            page={page}
            resourceId={resourceId}
            onJump={onJumpToPage && (() => onJumpToPage(page, resourceId))}
          />
        )
      }
      closeLabel="بستن یادداشت"
      onClose={onClose}
      aside={
        <div className="flex items-center gap-2">
          {isConfirming ? (
            <>
              <Button size="sm" variant="ghost" autoFocus onClick={() => setIsConfirming(false)}>
                انصراف
              </Button>
              <Button
                size="sm"
                variant="danger"
                onClick={() => {
                  // Resets the flag first, so the usual controls are back even if the header stays
                  // mounted after the deletion.
                  setIsConfirming(false)
                  onDelete()
                }}
              >
                حذف
              </Button>
            </>
          ) : (
            <>
              <NoteColorPicker color={note.color} onPick={onColor} />
              <IconButton
                label="حذف کل یادداشت"
                size={36}
                tone="plain"
                className="text-mut"
                onClick={() => setIsConfirming(true)}
              >
                <Icon name="trash" size={19} />
              </IconButton>
            </>
          )}
        </div>
      }
    />
  )
}

/**
 * The label shows the printed page number, while the jump closed over by onJump uses the note's
 * own page value. The two can differ, so the label must not be used to navigate.
 */
function PageLink({ page, resourceId, onJump }: { page: number; resourceId: string | null; onJump?: () => void }) {
  // Null means that the page has no printed number, and the label then names the opening pages
  // instead.
  const printed = usePrintedPages().of(resourceId).printed(page)
  return (
    <button
      type="button"
      disabled={!onJump}
      onClick={onJump}
      className="relative flex items-center gap-0.5 font-bold after:absolute after:-inset-2 enabled:text-brand-text"
    >
      {printed === null ? 'صفحه‌های آغازین' : `صفحهٔ ${toPersianDigits(printed)}`}
      {onJump && <Icon name="fwd" size={11} strokeWidth={2.8} />}
    </button>
  )
}
