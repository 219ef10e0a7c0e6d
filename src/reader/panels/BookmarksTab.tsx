/*
 * Lists the bookmarks of the open book, each with a button that jumps to its page and another that
 * removes it. Without bookmarks, the empty state is handed to MissingMarks as its child; otherwise
 * MissingMarks stands below the rows without one. Pages are passed to the callbacks as they are
 * stored, while the numbers that the student reads come from the printed numbering.
 */
import { outlineLabel } from '@/books/store/bookLookup'
import { MissingMarks } from '@/study/marks/MissingMarks'
import { takingRow } from '@/ui/activity/strayTaps'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import type { BookmarkEntry } from '../marks/usePageBookmarks'
import { usePrintedPages } from '../state/printedPages'

interface BookmarksTabProps {
  /** The book whose bookmarks are synced. It is null for the student's own file. */
  syncedBook: string | null
  bookmarks: BookmarkEntry[]
  onJump: (page: number) => void
  /**
   * A bookmark is removed by its page, not by its id, so the caller has to find it from the page.
   */
  onRemove: (page: number) => void
}

export function BookmarksTab({ syncedBook, bookmarks, onJump, onRemove }: BookmarksTabProps) {
  // The hook stands above the early return, because React needs the same hooks in the same order
  // on every render.
  const numbering = usePrintedPages()
  if (bookmarks.length === 0) {
    return (
      <MissingMarks bookRef={syncedBook}>
        <EmptyState
          visual={<Icon name="bookmark" size={34} className="text-faint" />}
          title="هنوز نشانکی نداری"
          body="با دکمهٔ نشانک بالای صفحه، جایی را که هستی نگه دار."
        />
      </MissingMarks>
    )
  }
  // The two buttons of a row are siblings, so a tap on the trash doesn't also jump to the page.
  return (
    <>
      {bookmarks.map(({ id, page, label }) => (
        <div key={id} className="flex items-center rounded-vm-md bg-raised pe-1.5 inset-ring inset-ring-line">
          <button
            type="button"
            onClick={() => onJump(page)}
            className="flex min-h-13 min-w-0 flex-1 items-center gap-2.5 px-3 py-2 text-start"
          >
            <Icon name="bookmarkfill" size={18} className="shrink-0 text-gold-text" />
            <span className="min-w-0">
              {label && <span className="block truncate font-bold text-[13px] text-ink">{outlineLabel(label)}</span>}
              <span className="block text-[11.5px] text-mut">صفحهٔ {numbering.label(page)}</span>
            </span>
          </button>
          <IconButton
            tone="plain"
            label={`حذف نشانک صفحهٔ ${numbering.label(page)}`}
            className="text-faint"
            data-final
            onClick={takingRow(() => onRemove(page))}
          >
            <Icon name="trash" size={16} />
          </IconButton>
        </div>
      ))}
      <MissingMarks bookRef={syncedBook} />
    </>
  )
}
