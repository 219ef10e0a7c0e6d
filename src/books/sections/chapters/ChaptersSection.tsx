/*
 * Lists a book's chapters, grouped by volume, and marks the one the student is reading. The saved
 * reading position is turned into a chapter, and each row is compared with it. `VolumeGroups` does
 * the grouping and calls back for each row, and pressing a row reports the chapter's id.
 */
import { countLabel } from '@/core/format/lines'
import type { BookRecord } from '@/core/nav/bookRecord'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Badge } from '@/ui/surfaces/Badge'
import { ListNote } from '@/ui/surfaces/ListNote'
import { type BookChapter, cleanChapterTitle } from '../../progress/bookChapters'
import { type PageNumbering, pageSpanText } from '../../progress/pageNumbering'
import { chapterAtPlace } from '../../progress/readingSummary'
import { useReadingPosition } from '../../store/positions'
import { ChapterBadge } from './ChapterBadge'
import { chapterSpan } from './chapterView'
import { VolumeGroups } from './VolumeGroups'

interface ChaptersSectionProps {
  book: BookRecord
  chapters: readonly BookChapter[]
  onOpen: (chapterId: string) => void
}

export function ChaptersSection({ book, chapters, onOpen }: ChaptersSectionProps) {
  const position = useReadingPosition(book.id)
  // Without a saved position no row is marked. The volume goes in along with the page, since a
  // page number alone does not settle the place in a book of several volumes. Rows are matched by
  // identity, so the result has to be an element of this same `chapters` array, not a copy.
  const current = position && chapterAtPlace(book, chapters, position.page, position.resourceId)
  // Comes after the hook above, which has to run even when the list is empty.
  if (!chapters.length) return <ListNote>فهرست این کتاب هنوز آماده نیست.</ListNote>
  return (
    <VolumeGroups
      book={book}
      chapters={chapters}
      renderRow={chapter => (
        <ChapterRow
          key={chapter.id}
          chapter={chapter}
          isCurrent={chapter === current}
          numbering={book}
          onOpen={() => onOpen(chapter.id)}
        />
      )}
    />
  )
}

interface ChapterRowProps {
  chapter: BookChapter
  isCurrent: boolean
  /**
   * The book record itself is passed here; the row needs it just to write page numbers.
   */
  numbering: PageNumbering
  onOpen: () => void
}

function ChapterRow({ chapter, isCurrent, numbering, onOpen }: ChapterRowProps) {
  const { from, to } = chapterSpan(chapter)
  // The badge of the current row is positioned against the button and sticks out above its top
  // edge. The `relative` class anchors it, and the extra top margin gives it room below the row
  // before.
  return (
    <button
      type="button"
      onClick={onOpen}
      className={mergeClassNames(
        'press-98 relative flex items-center gap-3 rounded-vm-xl bg-surf p-3 text-start',
        isCurrent ? 'mt-1.5 inset-ring-[1.5px] inset-ring-brand-mark' : 'inset-ring inset-ring-line',
      )}
    >
      <ChapterBadge number={chapter.idx} />
      <span className="min-w-0 flex-1">
        <span className="line-clamp-2 font-extrabold text-[14px] text-ink">{cleanChapterTitle(chapter.title)}</span>
        <span className="mt-0.5 flex gap-3 text-[11.5px] text-faint">
          <span>{pageSpanText(numbering, chapter.resourceId, from, to)}</span>
          <span>{countLabel(chapter.goftars.length, 'گفتار')}</span>
        </span>
      </span>
      <Icon name="fwd" size={16} className="shrink-0 text-faint" />
      {isCurrent && <Badge className="absolute end-4 -top-2.5 bg-brand text-on-brand">الان اینجایی</Badge>}
    </button>
  )
}
