/*
 * Shows the library with its two tabs, the student's shelf and the whole catalogue, and the
 * preview sheet above them. The catalogue comes in through the props, while the shelf's ids, the
 * handouts and the offline files come from stores and queries. useShelf joins these into lists,
 * loading flags and texts, and the screen then picks a skeleton or the real tab from them and from
 * the measured width. The chosen tab is kept in the view store, but the previewed book is local
 * state that is dropped when the screen stops being active.
 */
import { useEffect, useState } from 'react'
import { useStartedBookCount } from '@/books/store/bookProgress'
import { useShelfLoad, useShelfStore } from '@/books/store/shelf'
import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { toPersianDigits } from '@/core/format/persian'
import { formatRelativeDay } from '@/core/format/times'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useLocalDay } from '@/core/time/useLocalDay'
import { coachAttr } from '@/ui/activity/coachTarget'
import { useElementWidth } from '@/ui/activity/useElementWidth'
import { UnderlineTabs } from '@/ui/controls/UnderlineTabs'
import { useScreenActive } from '@/ui/env/screenActive'
import { useOnline } from '@/ui/env/signals'
import { Icon } from '@/ui/icons/Icon'
import { useHandouts } from './data/handoutQueries'
import { useLibraryBooks } from './data/libraryQueries'
import { useMissingBooks } from './data/missingBooks'
import { useOfflineFiles } from './data/offlineFiles'
import { ExploreTab, type LibraryStudent } from './explore/ExploreTab'
import type { NameOf } from './explore/exploreRows'
import { LibraryPage } from './LibraryPage'
import { ExploreSkeleton, ShelfSkeleton } from './LibraryPlaceholders'
import { countMoreHandouts, isReadableOffline, orderShelf, shelfSubtitle } from './libraryRules'
import { setLibraryTab, useLibraryViewStore } from './libraryTab'
import { MissingBooks } from './MissingBooks'
import { BookPreviewSheet } from './preview/BookPreviewSheet'
import { toggleShelf } from './preview/shelfToggle'
import { ShelfTab } from './shelf/ShelfTab'
import { Entering } from './tiles/Entering'
import { libraryGridMetrics } from './tiles/gridMetrics'

/**
 * Only the books and onOpenBook are required. Without a student, the shelf tab gets a null
 * placement.
 */
export interface LibraryScreenProps {
  books: BookRecord[]
  /** True while the catalogue has neither arrived nor been read from the device, until a first try has failed. */
  booksLoading?: boolean
  onOpenBook: (book: BookRecord) => void
  student?: LibraryStudent | null
  majorName?: NameOf
  branchName?: NameOf
}

export function LibraryScreen(props: LibraryScreenProps) {
  const { books, booksLoading = false, onOpenBook, student = null, majorName, branchName } = props
  const { tab, setTab, fresh } = useLibraryViewStore()
  const missing = useMissingBooks()
  // This runs on both tabs, because the tab bar shows the shelf's count and the explore tab needs
  // its ids.
  const shelf = useShelf(books, booksLoading, student, missing)
  const [preview, setPreview] = useState<BookRecord | null>(null)
  // A handout in the preview can open the reader, and the preview must not stay above it.
  const isActive = useScreenActive()
  // The change is handled during the render and not in an effect, so React renders again before it
  // paints the old preview. The extra pass ends there, since wasActive then equals isActive.
  const [wasActive, setWasActive] = useState(isActive)
  if (wasActive !== isActive) {
    setWasActive(isActive)
    // A tap may come before the screen is awake.
    if (wasActive) setPreview(null)
  }
  const [column, width] = useElementWidth()
  // The metrics are also worked out before the width is known, because the skeletons need them.
  const metrics = libraryGridMetrics(width)
  const isOnline = useOnline()
  const saved = useOfflineFiles().entries

  // The width is measured before the first paint. Waiting for it spares rendering every tile twice.
  const shelfTab =
    shelf.isLoading || !width ? (
      <ShelfSkeleton {...metrics} />
    ) : (
      <ShelfTab
        {...metrics}
        shelf={shelf.books}
        missing={shelf.isMissing && <MissingBooks />}
        student={student?.placement ?? null}
        handouts={shelf.handouts}
        moreHandouts={shelf.moreHandouts}
        bookOf={ref => books.find(book => book.id === ref) ?? null}
        fresh={new Set(fresh)}
        needsNetwork={book => !isOnline && !isReadableOffline(book, saved)}
        onOpenBook={onOpenBook}
        onExplore={() => setTab('explore')}
        onExploreHandouts={() => setLibraryTab('explore', 'handouts')}
      />
    )
  // Books that are already here are shown even while booksLoading is true. The shelf is stricter
  // and can wait for the books that its ids still lack.
  const exploreTab =
    (booksLoading && !books.length) || !width ? (
      <ExploreSkeleton coverW={metrics.coverW} />
    ) : (
      <div {...coachAttr('library.explore')}>
        <ExploreTab
          {...metrics}
          books={books}
          missing={missing.catalogue && <MissingBooks />}
          student={student}
          names={{ major: majorName, branch: branchName }}
          shelfIds={shelf.ids}
          onPreview={setPreview}
          onToggle={toggleShelf}
        />
      </div>
    )

  const subtitle = (
    <>
      <p>{tab === 'explore' ? 'همهٔ کتاب‌ها و جزوه‌های ولمور' : shelf.subtitle}</p>
      <OfflineLine />
    </>
  )
  // The key on Entering changes with the tab, so React mounts the content afresh at each switch.
  // The preview sheet stands outside it and stays mounted.
  return (
    <LibraryPage ref={column} subtitle={subtitle}>
      <div {...coachAttr('library.tabs')}>
        <UnderlineTabs
          tabs={[
            { value: 'mine', label: 'قفسهٔ من', count: shelf.count },
            { value: 'explore', label: 'کاوش', anchor: 'library.tab.explore' },
          ]}
          value={tab}
          onChange={setTab}
        />
      </div>
      <Entering key={tab} index={1} stepMs={40}>
        {tab === 'mine' ? shelfTab : exploreTab}
      </Entering>
      <BookPreviewSheet
        book={preview}
        majorName={majorName}
        onToggle={toggleShelf}
        onClose={() => setPreview(null)}
        onOpen={book => {
          // The preview is closed first, so that it does not stay open over the book.
          setPreview(null)
          onOpenBook(book)
        }}
      />
    </LibraryPage>
  )
}

/** The handouts stand above the books, and would push them down if they came later. On a bad line they do. */
const handoutsPatienceMs = 3000

/** Returns the student's own books and handouts, and the texts that sum them up. */
function useShelf(
  catalogue: readonly BookRecord[],
  booksLoading: boolean,
  student: LibraryStudent | null,
  missing: ReturnType<typeof useMissingBooks>,
) {
  const ids = useShelfStore(shelf => shelf.ids)
  const fresh = useLibraryViewStore(view => view.fresh)
  const shelfLoad = useShelfLoad()
  const hasHandouts = useFeatureFlag('interactive_handouts')
  const { data, isFetched } = useHandouts(hasHandouts)
  // This turns false once, after 3000 ms without an answer, and never turns back. A shelf with
  // books then stops waiting for the handouts. One without books waits on, as there is nothing to
  // push down and it would look empty too early.
  const [isPatient, setIsPatient] = useState(true)
  useEffect(() => {
    if (isFetched) return
    const timer = setTimeout(() => setIsPatient(false), handoutsPatienceMs)
    // An answer within the time clears the timer, and so does leaving the screen.
    return () => clearTimeout(timer)
  }, [isFetched])

  const books = orderShelf(catalogue, ids, fresh)
  const started = useStartedBookCount(books)
  // With the flag off the list counts as empty, whatever the query holds.
  const allHandouts = (hasHandouts && data) || []
  const handouts = allHandouts.filter(entry => entry.resource.owned)
  // A failed list is pending again during each new try, but the shelf must not go back to its skeleton for that.
  const awaitsHandouts = hasHandouts && !data && !isFetched && (isPatient || !books.length)
  // With 5 ids and only 3 books found, the shelf waits as long as the catalogue is loading, and no
  // longer for that reason afterwards. With no ids, 0 < 0 is false, so an empty shelf does not
  // wait for the catalogue.
  const isLoading = shelfLoad === 'loading' || (booksLoading && books.length < ids.length) || awaitsHandouts
  // Handouts that failed to load count as missing only when there are no books to show instead.
  const isMissing = missing.ownBooks || (missing.handouts && !books.length)
  // The count and the subtitle stay blank until this is true, since a number taken earlier could
  // be too low. Then 4 books and 2 owned handouts show as ۶.
  const isKnown = !isLoading && !isMissing
  return {
    ids,
    books,
    handouts,
    moreHandouts: countMoreHandouts(allHandouts, student?.placement.gradeNumber),
    isLoading,
    isMissing,
    count: isKnown ? toPersianDigits(books.length + handouts.length) : undefined,
    // The no-break space keeps the line's height.
    subtitle: isKnown ? shelfSubtitle(books.length, handouts.length, started) : '\u00a0',
  }
}

function OfflineLine() {
  // This flag comes with the catalogue and not from useOnline. When syncedAt is null, the line
  // leaves out the time of the last update.
  const { offline, syncedAt } = useLibraryBooks()
  const today = useLocalDay()
  if (!offline) return null
  return (
    <p role="status" className="mt-1 flex items-center gap-1.5 text-[11.5px] text-faint">
      <Icon name="cloudoff" size={14} className="shrink-0" />
      اینترنت وصل نیست
      {syncedAt !== null && ` • آخرین به‌روزرسانی فهرست: ${formatRelativeDay(syncedAt, today)}`}
    </p>
  )
}
