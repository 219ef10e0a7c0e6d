/*
 * Draws the toast that confirms a shelf change: the cover with a tick or minus badge, a sentence
 * for the action, the book's title and an undo button. It keeps no state. The caller supplies the
 * change and the callback that reverts it, and the component itself only closes the toast.
 */
import { BookCover } from '@/books/covers/BookCover'
import type { BookRecord } from '@/core/nav/bookRecord'
import { Icon } from '@/ui/icons/Icon'
import { showToast } from '@/ui/toast/toast'
import type { ShelfChange } from '../libraryTab'
import css from './ShelfToast.module.css'

interface ShelfToastProps {
  book: BookRecord
  action: ShelfChange['action']
  /**
   * Identifies the toast on the screen, so that undo can close it without waiting for its duration
   * to end.
   */
  toastId: string
  onUndo: () => void
}

export function ShelfToast({ book, action, toastId, onUndo }: ShelfToastProps) {
  // Closes the toast before reverting, because its message no longer holds once the change is
  // taken back.
  const undo = () => {
    showToast.dismiss(toastId)
    onUndo()
  }
  return (
    <div dir="rtl" data-action={action} className={css.toast}>
      <span aria-hidden className="relative shrink-0">
        <span className={css.cover}>
          <BookCover book={book} w={34} h={47} tiltY={18} tiltX={4} interactive={false} />
        </span>
        <span className={css.badge}>
          <Icon name={action === 'add' ? 'check' : 'minus'} size={11} strokeWidth={3.4} />
        </span>
      </span>
      <div className={css.texts}>
        <p className="truncate font-extrabold text-[13.5px] text-ink">
          {action === 'add' ? 'به قفسه‌ات اضافه شد' : 'از قفسه‌ات برداشته شد'}
        </p>
        <p className="truncate text-[12px] text-mut">{book.title}</p>
      </div>
      <button
        type="button"
        data-final
        onClick={undo}
        className="flex h-11 shrink-0 items-center gap-1.5 border-line-strong border-s px-3.5 font-extrabold text-[13px] text-brand-text"
      >
        <Icon name="undo" size={16} />
        برگردان
      </button>
    </div>
  )
}
