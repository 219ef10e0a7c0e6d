/*
 * Joins the search field, the grade in view and its rows into one tab. Books, handouts and the
 * student's placement become rows, the rows are summed up per grade, and one grade is chosen from
 * the picked and the student's own. A query replaces this browsing view with results. The card,
 * the sheet and the section of other stages lead to the same picker, whose choice comes back
 * through pickGrade.
 */
import { type ReactNode, useDeferredValue, useRef, useState } from 'react'
import { gradeName } from '@/books/store/bookLookup'
import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { StudentPlacement } from '@/onboarding/placement'
import { SearchField } from '@/ui/controls/SearchField'
import { useReducedMotion } from '@/ui/env/signals'
import { Icon } from '@/ui/icons/Icon'
import { useHandouts } from '../data/handoutQueries'
import { HandoutSearchList } from '../handouts/HandoutLists'
import { type GradeKey, useLibraryViewStore } from '../libraryTab'
import type { GridMetrics } from '../tiles/gridMetrics'
import { BookGrid } from './BookGrid'
import { buildExploreRows, type TrackNames } from './exploreRows'
import { gradeInView, rowsInView, searchBooks } from './exploreView'
import { GradeCard } from './GradeCard'
import { GradePickerSheet } from './GradePickerSheet'
import { GradeRowList } from './GradeRowList'
import { gradeKeyOf, summarizeGrades } from './grades'
import { OtherStagesSection } from './OtherStagesSection'

export interface LibraryStudent {
  placement: StudentPlacement
  label: string
}

interface ExploreTabProps extends GridMetrics {
  books: readonly BookRecord[]
  /** Takes the place of the books, when they could not be loaded. */
  missing?: ReactNode
  /**
   * Null leaves the tab without an own grade: no card is marked as the student's, and the banner
   * for a coming grade stays away.
   */
  student: LibraryStudent | null
  names: TrackNames
  shelfIds: readonly string[]
  onPreview: (book: BookRecord) => void
  onToggle: (book: BookRecord) => void
}

export function ExploreTab(props: ExploreTabProps) {
  const { books, missing, student, names, shelfIds, coverW, cols, onPreview, onToggle } = props
  // Kind and grade live in the store, whereas the text, the track and the open picker are local
  // and start afresh when the tab mounts again.
  const { kind, setKind, grade: picked, setGrade } = useLibraryViewStore()
  const hasHandouts = useFeatureFlag('interactive_handouts')
  const { data } = useHandouts(hasHandouts)
  // The raw text stays in the field. The search uses a trimmed copy, so a field with only spaces
  // keeps the browsing view.
  const [text, setText] = useState('')
  // The results follow the field in the background, so that typing never waits for their covers.
  const query = useDeferredValue(text.trim())
  // Null means that no track is filtered.
  const [track, setTrack] = useState<string | null>(null)
  const [isPickerOpen, setPickerOpen] = useState(false)
  const gradeCard = useRef<HTMLDivElement>(null)
  const isStill = useReducedMotion()

  // Gives null for a ref that no loaded book has, so callers must cope with a handout without its
  // book.
  const bookOf = (ref: string) => books.find(book => book.id === ref) ?? null
  // A stored choice of handouts has no effect while the flag is off, or the tab would be stuck in
  // a kind that it can't show.
  const handoutsOnly = hasHandouts && kind === 'handouts'
  const ownGrade = student?.placement.gradeNumber
  // Handouts count as an empty list while the flag is off or their data hasn't arrived, so the
  // book rows don't wait for them.
  const rows = buildExploreRows(books, (hasHandouts && data) || [], student?.placement ?? null, names, bookOf)
  const infos = summarizeGrades(rows)
  // Can be undefined, so the card, the other stages and the sheet are each drawn only when it is
  // there.
  const info = gradeInView(infos, picked, ownGrade)
  // True when books are loaded but none is for the student's grade; a grade with 0 books and 3
  // handouts is empty too. With no books at all it is false, so a failed load doesn't announce a
  // coming grade. It is also true without a student, hence the extra check of ownGrade before the
  // banner.
  const isGradeEmpty = books.length > 0 && !infos.some(({ key, books }) => key === ownGrade && books > 0)
  // Shared by the search grid and the row list. The ids become a Set because every tile looks
  // itself up in it.
  const tiles = { coverW, cols, onShelf: new Set(shelfIds), onPreview, onToggle }

  // The track is reset with the grade, since a track filtered in the old grade may not exist in
  // the new one.
  function pickGrade(grade: GradeKey) {
    setGrade(grade)
    setTrack(null)
    setPickerOpen(false)
    // The card may be absent, as it is while search results show, and then nothing scrolls.
    // Reduced motion makes the jump instant.
    gradeCard.current?.scrollIntoView({ behavior: isStill ? 'instant' : 'smooth', block: 'start' })
  }

  return (
    <div className="flex flex-col gap-4">
      <SearchField
        value={text}
        onChange={setText}
        placeholder={handoutsOnly ? 'جزوه، درس یا فصل…' : 'کتاب، جزوه یا درس…'}
      />
      {query ? (
        <div className="flex flex-col gap-6 pt-2">
          {missing || <BookGrid books={searchBooks(books, query)} {...tiles} />}
          {hasHandouts && <HandoutSearchList bookOf={bookOf} query={query} quietWhenEmpty />}
        </div>
      ) : (
        <>
          {missing}
          {!handoutsOnly && ownGrade !== undefined && isGradeEmpty && <ComingSoonBanner grade={ownGrade} />}
          {info && (
            <div ref={gradeCard} className="scroll-mt-(--page-header-height)">
              <GradeCard
                grade={info.key}
                info={info}
                mine={info.key === ownGrade}
                track={rows.find(row => row.track.mine && gradeKeyOf(row) === info.key)?.track.label}
                onOpen={() => setPickerOpen(true)}
              />
            </div>
          )}
          <GradeRowList
            {...tiles}
            rows={rowsInView(rows, { grade: info?.key, handoutsOnly, track })}
            info={info}
            bookOf={bookOf}
            handoutsOnly={handoutsOnly}
            handoutsPending={!data}
            onTrack={setTrack}
            onToggleKind={() => setKind(handoutsOnly ? 'all' : 'handouts')}
          />
          {info && infos.length > 1 && (
            <OtherStagesSection grades={infos} current={info.key} onOpen={() => setPickerOpen(true)} />
          )}
        </>
      )}
      {info && (
        <GradePickerSheet
          open={isPickerOpen}
          grades={infos}
          current={info.key}
          onPick={pickGrade}
          onClose={() => setPickerOpen(false)}
        />
      )}
    </div>
  )
}

/**
 * Gets the student's own grade, which can differ from the grade in view.
 */
function ComingSoonBanner({ grade }: { grade: number }) {
  return (
    <div className="flex items-center gap-3 rounded-vm-xl bg-violet-quiet p-3.5">
      <Icon name="hourglass" size={22} className="shrink-0 text-violet" />
      <div>
        <p className="font-extrabold text-[13.5px] text-ink">{`کتاب‌های پایهٔ ${gradeName(grade)} در راه است`}</p>
        <p className="text-[12px] text-mut leading-[1.8]">آماده که شد پیامک می‌دهیم. تا آن موقع بقیهٔ کتاب‌ها را ببین.</p>
      </div>
    </div>
  )
}
