/*
 * Shows search results as a grid of book tiles, or a note when there are none. The full list goes
 * through useGrowingList, which gives the books to render and the ref that the grid carries.
 */
import type { BookRecord } from '@/core/nav/bookRecord'
import { ListNote } from '@/ui/surfaces/ListNote'
import { useGrowingList } from '@/ui/surfaces/useGrowingList'
import { Entering } from '../tiles/Entering'
import type { GridMetrics } from '../tiles/gridMetrics'
import { TileGrid } from '../tiles/TileGrid'
import { BookTile, type BookTileActions } from './BookTile'

interface BookGridProps extends GridMetrics, BookTileActions {
  books: readonly BookRecord[]
  onShelf: ReadonlySet<string>
}

/** The books that a search has found. */
export function BookGrid({ books, cols, onShelf, ...tile }: BookGridProps) {
  // Hooks must run in the same order on every render, so this stands above the early return.
  const [shown, list] = useGrowingList(books)
  if (!books.length) return <ListNote>کتابی با این جست‌وجو پیدا نشد.</ListNote>
  // No rowGrade is passed, so each tile names the grades of its book.
  return (
    <TileGrid ref={list} cols={cols}>
      {shown.map((book, index) => (
        <Entering key={book.id} index={index} stepMs={30}>
          <BookTile {...tile} book={book} on={onShelf.has(book.id)} />
        </Entering>
      ))}
    </TileGrid>
  )
}
