/*
 * Draws the student's books as a horizontal rail on the home screen, under a heading whose action
 * leads to the library. The book tiles come first, then whatever the caller passes as children,
 * and a button for adding a book closes the row. Every press goes back to the caller through a
 * callback, so nothing here navigates. Each book tile works out its own progress line from the
 * reading positions and the current day.
 */
import type { ReactNode } from 'react'
import { BookCover } from '@/books/covers/BookCover'
import { EmptyBookSlot } from '@/books/covers/EmptyBookSlot'
import { BookStatusBadge } from '@/books/status/BookStatusBadge'
import { bookShortTitle } from '@/books/store/bookLookup'
import { bookProgressLabel } from '@/books/store/bookProgress'
import { readAsOf, useReadingPositionsVersion } from '@/books/store/readingVersion'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useLocalDay } from '@/core/time/useLocalDay'
import { SectionHeading } from '@/ui/surfaces/SectionHeading'
import { useGrowingList } from '@/ui/surfaces/useGrowingList'
import { coverSize } from './HandoutTiles'
import css from './shelfRail.module.css'

interface ShelfRailProps {
  books: BookRecord[]
  onOpenBook: (book: BookRecord) => void
  onGoLibrary: () => void
  onAddBook: () => void
  /** Tiles that follow the books. */
  children: ReactNode
}

const title = 'قفسهٔ من'
const tileLook = 'press-97 w-26 shrink-0 self-start text-start'

export function ShelfRail({ books, onOpenBook, onGoLibrary, onAddBook, children }: ShelfRailProps) {
  // The hook gets the full list, but the tiles are drawn from `shown`, the part it hands back. Its
  // ref has to stay on the rail element that holds the tiles.
  const [shown, rail] = useGrowingList(books)
  return (
    <section aria-label={title}>
      <SectionHeading action="همه" onAction={onGoLibrary}>
        {title}
      </SectionHeading>
      <div ref={rail} className={css.rail}>
        {shown.map(book => (
          <ShelfTile key={book.id} book={book} onOpen={() => onOpenBook(book)} />
        ))}
        {children}
        <button type="button" aria-label="افزودن کتاب" onClick={onAddBook} className={tileLook}>
          <EmptyBookSlot {...coverSize} label="افزودن کتاب" />
          <TileTexts title="کتاب تازه" line="از کاوش" />
        </button>
      </div>
    </section>
  )
}

/**
 * The whole tile is one button, so the cover inside is told not to be interactive; HTML doesn't
 * allow a button within a button.
 */
function ShelfTile({ book, onOpen }: { book: BookRecord; onOpen: () => void }) {
  // `bookProgressLabel` takes only the book and the day, so nothing in its arguments tells that a
  // reading position has changed. Passing the version through `readAsOf` ties the label to the
  // positions it was read from.
  const version = useReadingPositionsVersion()
  const today = useLocalDay()
  return (
    <button type="button" onClick={onOpen} className={tileLook}>
      <BookStatusBadge book={book}>
        <BookCover book={book} {...coverSize} interactive={false} />
      </BookStatusBadge>
      <TileTexts title={bookShortTitle(book)} line={readAsOf(version, () => bookProgressLabel(book, today))} />
    </button>
  )
}

/**
 * Both texts are cut to one line, so a long title can't make one tile taller than its neighbours.
 */
const TileTexts = ({ title, line }: { title: string; line: string }) => (
  <>
    <span className="mt-2.5 block truncate font-bold text-[12px] text-ink">{title}</span>
    <span className="block truncate text-[10.5px] text-faint">{line}</span>
  </>
)
