/*
 * Decides which rails home shows and fills them. useHomeHandouts gives two lists: the student's
 * own handouts, which follow the books on the shelf, and those of the grade, which get their own
 * rail. The grade's rail doesn't depend on whether there is a shelf.
 */
import type { BookRecord } from '@/core/nav/bookRecord'
import type { HandoutEntry } from '@/library/data/libraryRecords'
import type { HomeReading } from '../homeProps'
import type { HomeBooks } from '../useHomeBooks'
import { GradeHandoutsRail } from './GradeHandoutsRail'
import { HandoutTiles } from './HandoutTiles'
import { ShelfRail } from './ShelfRail'
import { ShelfRailSkeleton } from './ShelfRailSkeleton'
import { useHomeHandouts } from './useHomeHandouts'

interface HomeRailsProps extends HomeReading {
  own: HomeBooks
  books: BookRecord[]
  onOpenHandout: (entry: HandoutEntry) => void
}

/** Shows the student's shelf and the handouts of their grade that can still be unlocked. */
export function HomeRails({ own, books, onOpenBook, onGoLibrary, onExplore, onOpenHandout }: HomeRailsProps) {
  const { stage, shelfBooks, shelfPending, grade } = own
  const handouts = useHomeHandouts(books, grade)
  // Handouts alone are enough for a shelf, so a student without books still finds them there.
  const hasShelf = shelfBooks.length > 0 || handouts.own.length > 0
  // The skeleton shows only while the shelf is pending and the stage isn't fresh, so a student
  // known to have nothing gets no placeholder. The grade's rail needs both a grade and a handout,
  // which keeps its heading from standing over nothing.
  return (
    <>
      {hasShelf && (
        <ShelfRail books={shelfBooks} onOpenBook={onOpenBook} onGoLibrary={onGoLibrary} onAddBook={() => onExplore()}>
          <HandoutTiles handouts={handouts.own} onOpenHandout={onOpenHandout} />
        </ShelfRail>
      )}
      {!hasShelf && stage !== 'fresh' && shelfPending && <ShelfRailSkeleton onGoLibrary={onGoLibrary} />}
      {grade !== null && handouts.ofGrade.length > 0 && (
        <GradeHandoutsRail
          handouts={handouts.ofGrade}
          grade={grade}
          onOpenHandout={onOpenHandout}
          onSeeAll={() => onExplore('handouts')}
        />
      )}
    </>
  )
}
