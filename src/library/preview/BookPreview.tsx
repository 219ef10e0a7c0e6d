/*
 * Previews a book with its cover, facts, counts, contents and interactive handouts. It starts from
 * the record it was given and swaps in the fuller library entry once that is loaded, so the parts
 * below receive whichever is better at the time. A book in several volumes lists its volumes with
 * the chapters counted per volume, and a book in one volume lists its first chapters. Handouts
 * come from a separate query behind a feature flag.
 */
import { BookCover } from '@/books/covers/BookCover'
import { BookStatusBadge } from '@/books/status/BookStatusBadge'
import { bookGradeNumbers, gradeLabel } from '@/books/store/bookLookup'
import { isCollectionBook } from '@/books/store/collections'
import { bookVolumes, isMultiVolume, lessonPages } from '@/books/store/volumes'
import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { countLabel, joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { Icon } from '@/ui/icons/Icon'
import { Badge } from '@/ui/surfaces/Badge'
import { toBookRecord } from '../data/bookRecords'
import { useHandouts } from '../data/handoutQueries'
import type { CatalogTopic } from '../data/libraryRecords'
import { useLibraryBook } from '../data/useLibraryBook'
import { ContentsList, ContentsRow, DetailBody, DetailLabel, LibraryStatTile } from '../detailParts'
import type { NameOf } from '../explore/exploreRows'
import { HandoutTile } from '../handouts/HandoutTile'
import { openHandout } from '../handouts/handoutSheet'
import { TileRail } from '../tiles/TileRail'

interface BookPreviewProps {
  book: BookRecord
  /**
   * Turns a major's id into its name. Without it no major badges are shown.
   */
  majorName?: NameOf
}

/**
 * A dash stands for a count of zero chapters or pages, while the dots mean that the entry has not
 * arrived; an entry with no resources shows 0.
 */
export function BookPreview({ book, majorName }: BookPreviewProps) {
  const entry = useLibraryBook(book.id).book
  // The status badge keeps using the `book` prop, whereas the cover, facts and lists use this
  // record.
  const record = entry ? toBookRecord(entry) : book
  // Topics form a tree, and those without a parent are its chapters. The list is empty until the
  // entry arrives, which also keeps the chapter section hidden.
  const chapters = entry?.topics.filter(topic => topic.parent_id === null) ?? []
  return (
    <DetailBody>
      <div className="flex items-center gap-4 pt-1">
        <BookStatusBadge book={book}>
          <BookCover book={record} w={86} h={120} tiltY={14} tiltX={4} interactive={false} />
        </BookStatusBadge>
        <BookFacts book={record} majorName={majorName} />
      </div>
      <div className="grid grid-cols-3 gap-2">
        <LibraryStatTile value={record.chapters || '—'} label="فصل" />
        <LibraryStatTile value={lessonPages(record) || '—'} label="صفحه" />
        <LibraryStatTile value={entry?.resources.length ?? '…'} label="منبع" />
      </div>
      {isMultiVolume(record) && <Volumes book={record} chapters={chapters} />}
      <BookHandouts book={record} />
      {!isMultiVolume(record) && chapters.length > 0 && <FirstChapters chapters={chapters} />}
    </DetailBody>
  )
}

function BookFacts({ book, majorName }: BookPreviewProps) {
  // A placement without a major, or with one whose name is not known, gives an empty array and so
  // adds nothing. The set keeps a name from appearing twice when several placements share a major,
  // which would also repeat a React key.
  const majors = new Set(book.placements?.flatMap(({ majorId }) => (majorId !== null && majorName?.(majorId)) || []))
  const edition = book.publishYear && `ویرایش ${toPersianDigits(book.publishYear)}`
  return (
    <div className="min-w-0 flex-1">
      <h3 className="font-black text-[17px] text-ink leading-[1.6]">{book.title}</h3>
      <p className="text-[12px] text-faint">{joinParts([book.kindLabel || 'کتاب درسی', edition], ' • ')}</p>
      <div className="mt-2 flex flex-wrap gap-1.5 empty:hidden">
        {bookGradeNumbers(book).map(grade => (
          <Badge key={grade} tone="brand">
            {gradeLabel(grade)}
          </Badge>
        ))}
        {[...majors].map(name => (
          <Badge key={name} className="bg-hover">
            {name}
          </Badge>
        ))}
      </div>
    </div>
  )
}

function Volumes({ book, chapters }: { book: BookRecord; chapters: readonly CatalogTopic[] }) {
  const volumes = bookVolumes(book)
  // A chapter that names no resource counts towards the first volume. If two chapters belong to v1
  // and v2 and a third names none, v1 gets 2 and v2 gets 1. Where this count gives no label, the
  // row shows the volume's pages instead.
  const chaptersIn = (id: string) =>
    chapters.filter(chapter => (chapter.resource_id || volumes[0]?.resourceId) === id).length
  return (
    <>
      <ContentsList label="داخل کتاب">
        {volumes.map(({ resourceId, label, pages }, index) => (
          <ContentsRow
            key={resourceId}
            position={index + 1}
            title={label}
            meta={countLabel(chaptersIn(resourceId), 'فصل') || countLabel(pages, 'صفحه')}
          />
        ))}
      </ContentsList>
      {isCollectionBook(book) && (
        <p className="text-[11.5px] text-faint leading-[1.9]">
          هر جلد همان کتاب پایهٔ خودش است؛ یادداشت و پیشرفتت در هر دو یکی می‌ماند.
        </p>
      )}
    </>
  )
}

function BookHandouts({ book }: { book: BookRecord }) {
  const isOn = useFeatureFlag('interactive_handouts')
  const { data } = useHandouts(isOn)
  // The flag is tested on the data as well as passed to the query, so a list that is already at
  // hand stays hidden while the flag is off.
  const handouts = isOn ? data?.filter(entry => entry.book_ref === book.id) : undefined
  // Covers a list that is still loading as well as an empty one, so the heading never stands
  // alone.
  if (!handouts?.length) return null
  return (
    <section className="flex flex-col gap-1">
      <DetailLabel>
        <Icon name="handout" size={15} />
        جزوه‌های تعاملی این کتاب
      </DetailLabel>
      <TileRail>
        {handouts.map(entry => (
          <HandoutTile key={entry.resource.id} entry={entry} book={book} w={92} h={128} onOpen={openHandout} />
        ))}
      </TileRail>
    </section>
  )
}

const shownChapters = 4

/**
 * Of 7 chapters, 4 are listed and the last line announces 3 more. With 3 chapters `rest` is -1 and
 * the line is left out. A chapter without a number takes its place in the list, starting at 1,
 * while a chapter numbered 0 keeps its 0.
 */
function FirstChapters({ chapters }: { chapters: readonly CatalogTopic[] }) {
  const rest = chapters.length - shownChapters
  return (
    <ContentsList label="داخل کتاب">
      {chapters.slice(0, shownChapters).map(({ id, number, label }, index) => (
        <ContentsRow key={id} position={number ?? index + 1} title={label} />
      ))}
      {rest > 0 && (
        <li className="py-2.5 text-center text-[12px] text-faint">{`و ${toPersianDigits(rest)} فصل دیگر`}</li>
      )}
    </ContentsList>
  )
}
