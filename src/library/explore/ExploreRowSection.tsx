/*
 * Draws one row of the explore tab: a heading with its counts, then its books followed by its
 * handouts. The tiles are built once and placed either in a grid or in a rail, depending on cols.
 * Book taps go up through the given actions, while handouts open through openHandout directly.
 */
import type { ReactNode } from 'react'
import { useGrowingList } from '@/ui/surfaces/useGrowingList'
import { HandoutTile } from '../handouts/HandoutTile'
import type { BookOf } from '../handouts/handoutRules'
import { openHandout } from '../handouts/handoutSheet'
import { countsLine } from '../libraryRules'
import { coverSizeOf, smallCoverWidth } from '../tiles/gridMetrics'
import { TileCell } from '../tiles/TileCell'
import { TileGrid } from '../tiles/TileGrid'
import { TileRail } from '../tiles/TileRail'
import { BookTile, type BookTileActions } from './BookTile'
import type { ExploreRow } from './exploreRows'

export interface RowTileProps extends BookTileActions {
  coverW: number
  onShelf: ReadonlySet<string>
  bookOf: BookOf
}

interface ExploreRowSectionProps extends RowTileProps {
  row: ExploreRow
  title: string
  tag?: ReactNode
  /** Shows the row as a grid of this many columns. Without it the row is a rail. */
  cols?: number
}

export function ExploreRowSection(props: ExploreRowSectionProps) {
  const { row, title, tag, cols, coverW, onShelf, bookOf, onPreview, onToggle } = props
  // Books come first, and the tiles below rely on it: the item at index row.books.length is the
  // first handout.
  const [shown, list] = useGrowingList([...row.books, ...row.handouts])
  // The condition reads as (cols || row.mine). Grids and the student's own rows get full covers;
  // only a rail of another track gets the small ones.
  const w = cols || row.mine ? coverW : smallCoverWidth(coverW)
  // Handouts are told from books by their resource field. In a rail with 5 books, index 5 is the
  // first handout and is pulled closer to the books; with no books that index is 0 and nothing
  // moves. The key's prefix keeps a handout from clashing with a book of the same id.
  const tiles = shown.map((item, index) =>
    'resource' in item ? (
      <TileCell
        w={w}
        key={`handout ${item.resource.id}`}
        className={!cols && index > 0 && index === row.books.length ? '-ms-2' : undefined}
      >
        <HandoutTile entry={item} book={bookOf(item.book_ref)} {...coverSizeOf(w)} onOpen={openHandout} />
      </TileCell>
    ) : (
      <BookTile
        key={item.id}
        book={item}
        coverW={w}
        rowGrade={row.grade}
        on={onShelf.has(item.id)}
        onPreview={onPreview}
        onToggle={onToggle}
      />
    ),
  )
  // The counts come from the whole row, not from the tiles shown so far.
  return (
    <section aria-label={title} className="flex flex-col gap-4 pt-2">
      <div className="flex items-center gap-2">
        <h3 className="truncate font-black text-[15px] text-ink">{title}</h3>
        {tag}
        <span className="ms-auto shrink-0 text-[11.5px] text-faint">
          {countsLine(row.books.length, row.handouts.length)}
        </span>
      </div>
      {cols ? (
        <TileGrid ref={list} cols={cols}>
          {tiles}
        </TileGrid>
      ) : (
        <TileRail ref={list} gap={row.mine ? 12 : 10}>
          {tiles}
        </TileRail>
      )}
    </section>
  )
}
