/*
 * Puts the book preview and its action buttons into a drawer that the parent controls: a book
 * opens it and null closes it. Dismissing the drawer calls `onClose`, and the parent must then
 * clear the book.
 */
import type { BookRecord } from '@/core/nav/bookRecord'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import type { NameOf } from '../explore/exploreRows'
import { BookPreview } from './BookPreview'
import { PreviewActions } from './PreviewActions'

interface BookPreviewSheetProps {
  /** The sheet is open while there is a book. */
  book: BookRecord | null
  majorName?: NameOf
  onToggle: (book: BookRecord) => void
  onOpen: (book: BookRecord) => void
  onClose: () => void
}

export function BookPreviewSheet({ book, majorName, onToggle, onOpen, onClose }: BookPreviewSheetProps) {
  // The last book stays on display while the drawer closes, when `book` is already null. The
  // buttons act on this same book, so they match what is seen.
  const shown = useLastShown(book)
  return (
    <StudyDrawer
      open={book !== null}
      onOpenChange={next => !next && onClose()}
      title={shown?.title ?? 'کتاب'}
      maxHeight="88%"
    >
      <SheetHeader title="پیش‌نمایش کتاب" onClose={onClose} />
      {shown && (
        <>
          <BookPreview book={shown} majorName={majorName} />
          <PreviewActions book={shown} onToggle={() => onToggle(shown)} onOpen={() => onOpen(shown)} />
        </>
      )}
    </StudyDrawer>
  )
}
