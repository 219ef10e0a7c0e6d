import { BookCover } from '@/books/covers/BookCover'
import { ShelfBump } from '@/books/covers/ShelfBump'
import { ShelfToggleIcon } from '@/books/covers/ShelfToggleIcon'
import { BookStatusBadge } from '@/books/status/BookStatusBadge'
import type { BookRecord } from '@/core/nav/bookRecord'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface ReviewBookTileProps {
  book: BookRecord
  /** Width of the cover in px. */
  w: number
  on: boolean
  onToggle: () => void
}

/** A book that will stand on the shelf, or not. */
export const ReviewBookTile = ({ book, w, on, onToggle }: ReviewBookTileProps) => (
  <button
    type="button"
    aria-pressed={on}
    aria-label={book.title + (on ? '، انتخاب شده' : '')}
    onClick={onToggle}
    className="press-98 flex min-w-0 flex-col items-center gap-2.5"
  >
    <ShelfBump on={on} className="relative">
      <div className={mergeClassNames('transition-opacity duration-300', !on && 'opacity-50')}>
        <BookStatusBadge book={book}>
          <BookCover book={book} w={w} h={Math.round(1.4 * w)} tiltY={14} tiltX={4} interactive={false} />
        </BookStatusBadge>
      </div>
      <div className="absolute -end-2 -top-2">
        <ShelfToggleIcon on={on} size={w < 72 ? 22 : 26} />
      </div>
    </ShelfBump>
    <span
      className={mergeClassNames(
        'line-clamp-2 w-full text-center text-[12.5px] leading-5 font-bold transition-colors duration-200',
        on ? 'text-ink' : 'text-mut',
      )}
    >
      {book.title}
    </span>
  </button>
)
