/*
 * Draws a book as a cover and a title that both open its preview, with a round button on the cover
 * that puts the book on the shelf or takes it off. The tile holds no shelf state: it reports taps
 * through the two actions and redraws when the parent passes a new value for on.
 */
import { memo } from 'react'
import { BookCover } from '@/books/covers/BookCover'
import { ShelfBump } from '@/books/covers/ShelfBump'
import { BookStatusBadge } from '@/books/status/BookStatusBadge'
import { bookGradeNumbers, gradeName } from '@/books/store/bookLookup'
import type { BookRecord } from '@/core/nav/bookRecord'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { useChangeCount } from '@/ui/motion/useChangeCount'
import { coverSizeOf } from '../tiles/gridMetrics'
import { TileCell } from '../tiles/TileCell'
import css from './BookTile.module.css'
import { titleInRow } from './exploreView'

export interface BookTileActions {
  onPreview: (book: BookRecord) => void
  onToggle: (book: BookRecord) => void
}

/**
 * The tile is memoized with a shallow comparison, so a parent that passes new callbacks on every
 * render makes every tile render again.
 */
interface BookTileProps extends BookTileActions {
  book: BookRecord
  coverW: number
  /** True while the book is on the shelf. */
  on: boolean
  /** The grade of the row that holds the tile. Outside a row it is absent, and the tile names the book's grades. */
  rowGrade?: number | null
}

export const BookTile = memo(function BookTile({ book, coverW, on, rowGrade, onPreview, onToggle }: BookTileProps) {
  // Only undefined means outside a row; a null rowGrade still means a row, and the grades stay
  // hidden. For a book of grades 10 and 11 outside a row, the two names are joined with a Persian
  // comma. Both false and an empty string render no line.
  const grades = rowGrade === undefined && bookGradeNumbers(book).map(gradeName).join('، ')
  return (
    <TileCell w={coverW}>
      <div className="relative">
        <button
          type="button"
          aria-label={`دیدن ${book.title}`}
          onClick={() => onPreview(book)}
          className="press-97 flex"
        >
          <ShelfBump on={on} className="flex">
            <BookStatusBadge book={book} raised>
              <BookCover book={book} {...coverSizeOf(coverW)} />
            </BookStatusBadge>
          </ShelfBump>
        </button>
        <ShelfToggle on={on} title={book.title} onToggle={() => onToggle(book)} />
      </div>
      <button type="button" onClick={() => onPreview(book)} className="mt-2.5 block w-full text-start">
        <span className="line-clamp-2 font-bold text-[12px] text-ink">{titleInRow(book, rowGrade)}</span>
        {grades && <span className="block truncate text-[10.5px] text-faint">{grades}</span>}
      </button>
    </TileCell>
  )
})

/**
 * Stands beside the preview button and not inside it, because buttons can't be nested and a tap
 * here must not open the preview. It is placed against the relative box around the cover.
 */
function ShelfToggle({ on, title, onToggle }: { on: boolean; title: string; onToggle: () => void }) {
  // The count is the icon's key, so each change mounts a new icon and the pop animation plays
  // again. At 0 the class is left off, and a tile that has just appeared doesn't pop.
  const changes = useChangeCount(on)
  return (
    <button
      type="button"
      aria-pressed={on}
      aria-label={on ? `برداشتن ${title} از قفسه` : `افزودن ${title} به قفسه`}
      data-final
      onClick={onToggle}
      className={mergeClassNames(
        'press-90 absolute start-2 bottom-2 grid size-7 place-items-center rounded-full shadow-vm-float after:absolute after:-inset-2',
        on ? 'bg-brand text-on-brand' : 'bg-raised text-ink inset-ring inset-ring-line-strong',
      )}
    >
      <Icon
        key={changes}
        name={on ? 'check' : 'plus'}
        size={15}
        strokeWidth={3}
        className={changes ? css.pop : undefined}
      />
    </button>
  )
}
