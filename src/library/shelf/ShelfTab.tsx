/*
 * Lays out the shelf: the book to continue with, the filter chips, the handouts and up to two
 * grids of books. `ShelfTab` stores just the picked filter and lets `shelfView` decide what that
 * means for the current contents. It hands its props on to the sections, where each list grows by
 * itself as the student scrolls. In the book grids every tile is wrapped so that it can slide to a
 * new place or fade out when the shelf changes.
 */
import { type ComponentProps, memo, type ReactNode, type Ref, useState } from 'react'
import { useStartedBookIds } from '@/books/store/bookProgress'
import { useContinueReading } from '@/books/store/positions'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { StudentPlacement } from '@/onboarding/placement'
import { ChipRow, FilterChip } from '@/ui/controls/FilterChip'
import { AnimatePresence, m } from '@/ui/motion/m'
import { useGrowingList } from '@/ui/surfaces/useGrowingList'
import type { HandoutEntry } from '../data/libraryRecords'
import { HandoutTile } from '../handouts/HandoutTile'
import type { BookOf } from '../handouts/handoutRules'
import { openHandout } from '../handouts/handoutSheet'
import { Entering } from '../tiles/Entering'
import { coverSizeOf, type GridMetrics } from '../tiles/gridMetrics'
import { TileCell } from '../tiles/TileCell'
import { TileGrid } from '../tiles/TileGrid'
import { ContinueReadingCard } from './ContinueReadingCard'
import { EmptyShelf } from './EmptyShelf'
import { ShelfSectionHead } from './ShelfSectionHead'
import { ShelfTile } from './ShelfTile'
import { type ShelfFilter, shelfView } from './shelfView'

interface ShelfTabProps extends GridMetrics {
  shelf: readonly BookRecord[]
  /** Takes the place of an empty list, when it can't be told whether there are books. */
  missing?: ReactNode
  student: StudentPlacement | null
  /** The handouts that the student owns. */
  handouts: readonly HandoutEntry[]
  /** The number of handouts of the student's grade that they don't own yet. */
  moreHandouts?: number
  bookOf: BookOf
  /**
   * Ids of the books to mark as new, as long as they haven't been started.
   */
  fresh: ReadonlySet<string>
  /**
   * Called while rendering, for each book shown, so it has to be quick and free of side effects.
   */
  needsNetwork: (book: BookRecord) => boolean
  /**
   * Reaches the memoized tiles unchanged. A new function on each render would make all of them
   * render again.
   */
  onOpenBook: (book: BookRecord) => void
  onExplore: () => void
  onExploreHandouts: () => void
}

export function ShelfTab(props: ShelfTabProps) {
  const { shelf, missing, student, handouts, onOpenBook, onExplore } = props
  // This is the wish, not always what is shown: on a small shelf `shelfView` answers with 'all'.
  // The pick is kept, so it applies again when the shelf has grown enough.
  const [picked, setPicked] = useState<ShelfFilter>('all')
  const started = useStartedBookIds(shelf)
  const lastRead = useContinueReading(shelf)
  // Has to stay below the hooks, which React needs in the same order on every render. A single
  // handout is enough to get past this line, and the books section then shows `missing` or a hint.
  if (!shelf.length && !handouts.length) return missing || <EmptyShelf onExplore={onExplore} />

  // From here on `filter` is the one in force and `picked` shouldn't be used. `books` is null
  // under the handouts filter, which hides both book sections.
  const { filter, chips, books } = shelfView({ shelf, started, handoutCount: handouts.length, student }, picked)
  return (
    <div className="flex flex-col gap-6">
      {filter === 'all' && lastRead && <ContinueReadingCard {...lastRead} onOpen={onOpenBook} />}
      {chips.length > 0 && (
        <ChipRow>
          {chips.map(chip => (
            <FilterChip
              key={chip.filter}
              tone="solid"
              selected={chip.filter === filter}
              onClick={() => setPicked(chip.filter)}
            >
              {`${chip.label} ${toPersianDigits(chip.count)}`}
            </FilterChip>
          ))}
        </ChipRow>
      )}
      {(filter === 'all' || filter === 'handouts') && <HandoutsSection {...props} />}
      {books && (
        <Section>
          <ShelfSectionHead
            icon="book"
            title={books.title}
            count={books.first.length}
            action="افزودن کتاب"
            onAction={onExplore}
          />
          {books.first.length ? (
            <ShelfGrid {...props} books={books.first} />
          ) : (
            missing || (
              <Hint>
                {filter === 'reading'
                  ? 'هنوز کتابی را شروع نکرده‌ای.'
                  : 'هنوز کتابی برنداشته‌ای؛ کتاب پایه‌ات را از «کاوش» بردار.'}
              </Hint>
            )
          )}
        </Section>
      )}
      {books && books.others.length > 0 && (
        <Section>
          <ShelfSectionHead icon="book" title="پایه‌های دیگه" count={books.others.length} />
          <ShelfGrid {...props} books={books.others} />
        </Section>
      )}
    </div>
  )
}

const Section = ({ children }: { children: ReactNode }) => <section className="flex flex-col gap-4">{children}</section>

/**
 * Stands in for the grid of a section that has a heading but no items.
 */
const Hint = ({ children }: { children: string }) => (
  <p className="rounded-vm-lg border border-line-strong border-dashed px-4 py-3 text-[12.5px] text-mut leading-[1.9]">
    {children}
  </p>
)

/**
 * Shows the owned handouts, or a hint when there are only others to get. With 2 owned and 0 more
 * there is a grid and no button; with 0 owned and 4 more, a button and the hint; with 0 of both,
 * nothing.
 */
function HandoutsSection({ handouts, moreHandouts = 0, bookOf, cols, coverW, onExploreHandouts }: ShelfTabProps) {
  // Runs before the early return, as a hook must. While the hint is shown the ref is empty, and
  // the hook then observes nothing.
  const [shown, list] = useGrowingList(handouts)
  if (!handouts.length && !moreHandouts) return null
  return (
    <Section>
      <ShelfSectionHead
        icon="handout"
        title="جزوه‌ها"
        count={handouts.length}
        action={moreHandouts > 0 ? 'جزوه‌های بیشتر' : undefined}
        onAction={onExploreHandouts}
      />
      {handouts.length ? (
        <TileGrid ref={list} cols={cols}>
          {shown.map(entry => (
            <TileCell key={entry.resource.id} w={coverW}>
              <HandoutTile entry={entry} book={bookOf(entry.book_ref)} {...coverSizeOf(coverW)} onOpen={openHandout} />
            </TileCell>
          ))}
        </TileGrid>
      ) : (
        <Hint>برای پایه‌ات جزوه هست؛ از «جزوه‌های بیشتر» برش دار تا اینجا بیاد.</Hint>
      )}
    </Section>
  )
}

/**
 * Used for the main list and again for the other grades, so each grid has its own count of shown
 * books.
 */
function ShelfGrid(props: ShelfTabProps & { books: readonly BookRecord[] }) {
  // The set, the callback and the handouts are reduced to a boolean or a number for each tile. A
  // change in them therefore renders only the tiles whose own value differs.
  const { books, handouts, fresh, cols, coverW, needsNetwork, onOpenBook } = props
  // The ref must sit on the direct parent of the tiles, because the hook watches its last
  // children. Of 40 books, 18 are rendered at first, then 24, 30, 36 and finally all.
  const [shown, list] = useGrowingList(books)
  return (
    <TileGrid ref={list} cols={cols}>
      <AnimatePresence mode="popLayout" presenceAffectsLayout={false}>
        {shown.map((book, index) => (
          <SlidingTile
            key={book.id}
            index={index}
            cols={cols}
            book={book}
            coverW={coverW}
            fresh={fresh.has(book.id)}
            handouts={handouts.filter(entry => entry.book_ref === book.id).length}
            needsNetwork={needsNetwork(book)}
            onOpen={onOpenBook}
          />
        ))}
      </AnimatePresence>
    </TileGrid>
  )
}

interface SlidingTileProps extends ComponentProps<typeof ShelfTile> {
  /**
   * Sets the delay of the entrance and, together with `cols`, tells whether the tile has moved.
   */
  index: number
  cols: number
  /** AnimatePresence uses it to take a leaving tile out of the grid's flow. */
  ref?: Ref<HTMLDivElement>
}

const leave = { opacity: 0, scale: 0.92, transition: { duration: 0.15 } }

/** It is memoized because the grid renders again whenever it grows, and motion elements are slow to render. */
const SlidingTile = memo(function SlidingTile({ index, cols, ref, ...tile }: SlidingTileProps) {
  // With three columns and covers of 92 px, removing the book at index 2 changes the next tile's
  // key from 3/3/92 to 2/3/92, so it slides, while the tiles before it stay untouched. The
  // entrance animation has an element of its own inside, apart from the one that slides and
  // leaves.
  return (
    // A tile is only measured for its slide when its place in the grid has changed.
    <m.div ref={ref} layout="position" layoutDependency={`${index}/${cols}/${tile.coverW}`} exit={leave}>
      <Entering index={index} stepMs={35}>
        <ShelfTile {...tile} />
      </Entering>
    </m.div>
  )
})
