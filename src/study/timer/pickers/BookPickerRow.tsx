/*
 * Shows one book as a button with its cover, short title and a line of details, and marks the
 * chosen one with a tint and a check. It keeps no state; a tap goes straight to onPick.
 */
import { BookCover } from '@/books/covers/BookCover'
import { bookShortTitle } from '@/books/store/bookLookup'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface BookPickerRowProps {
  book: BookRecord
  active: boolean
  onPick: () => void
}

export function BookPickerRow({ book, active, onPick }: BookPickerRowProps) {
  const name = bookShortTitle(book)
  // Parts that don't apply become false and are filtered out before joining, so no stray comma is
  // left. A book with 120 pages, no chapters and a title equal to its short name shows just the
  // pages.
  const line = [
    book.title !== name && book.title,
    book.pages > 0 && `${toPersianDigits(book.pages)} صفحه`,
    book.chapters > 0 && `${toPersianDigits(book.chapters)} فصل`,
  ]
  // When inactive, aria-current is left out altogether.
  return (
    <button
      type="button"
      aria-current={active || undefined}
      onClick={onPick}
      className={mergeClassNames(
        'press-98 flex w-full items-center gap-3 rounded-vm-lg p-2.5 text-start',
        active ? 'bg-brand-quiet inset-ring inset-ring-brand-mark' : 'hover:bg-hover',
      )}
    >
      <BookCover book={book} w={34} h={46} tiltY={0} tiltX={0} interactive={false} />
      <span className="min-w-0 flex-1">
        <span className="block truncate font-extrabold text-[14px] text-ink">{name}</span>
        <span className="block truncate text-[11.5px] text-faint">{line.filter(Boolean).join('، ')}</span>
      </span>
      {active && (
        <span className="grid size-5.5 shrink-0 place-items-center rounded-full bg-brand text-on-brand">
          <Icon name="check" size={13} strokeWidth={3} />
        </span>
      )}
    </button>
  )
}
