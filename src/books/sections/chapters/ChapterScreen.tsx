/*
 * Draws the screen of one chapter, from its heading down to its goftars. The chapter is found by
 * id in the controller's study progress, and its pages, notes, read target and tiles are all
 * derived from that record on each render. Both the main button and the timeline start reading
 * through the controller's `handleRead`, while the tiles leave for other sections through
 * `onOpenSection`.
 */
import { countLabel, joinParts } from '@/core/format/lines'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useNotesUnread } from '@/reader/notes/store/notesStore'
import { isNoteInVolume } from '@/reader/notes/store/studyNote'
import { useBookNotes } from '@/reader/notes/store/useBookNotes'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Icon } from '@/ui/icons/Icon'
import { Badge } from '@/ui/surfaces/Badge'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import { SectionHeading } from '@/ui/surfaces/SectionHeading'
import { BookTileGrid, type OpenSection } from '../../controls/BookTileGrid'
import { ContinueReadingButton } from '../../files/ContinueReadingButton'
import type { BookPageController } from '../../page/useBookPageController'
import { type BookChapter, cleanChapterTitle } from '../../progress/bookChapters'
import { pageSpanText, printedPageText, volumeLabelOf } from '../../progress/pageNumbering'
import { chapterPages } from '../../progress/readingSummary'
import { chapterReadTarget } from '../../progress/readTargets'
import { firstVolumeId, isMultiVolume } from '../../store/volumes'
import { StaggeredColumn } from '../StaggeredColumn'
import { ChapterBadge } from './ChapterBadge'
import { chapterSpan, chapterTiles } from './chapterView'
import { GoftarTimeline } from './GoftarTimeline'

/**
 * Keyed by the `state` of the chapter's read target, so a new state needs a text here. The page
 * arrives already formatted as a printed page number.
 */
const readTexts = {
  start: (page: string) => `خواندن فصل از صفحهٔ ${page}`,
  continue: (page: string) => `ادامهٔ فصل از صفحهٔ ${page}`,
  again: (page: string) => `دوباره از صفحهٔ ${page}`,
}

interface ChapterScreenProps {
  book: BookRecord
  chapterId: string | null
  controller: BookPageController
  onOpenSection: OpenSection
  /**
   * Without it the card for asking about the chapter is left out.
   */
  onAsk?: (draft: string) => void
}

export function ChapterScreen({ book, chapterId, controller, onOpenSection, onAsk }: ChapterScreenProps) {
  const { studyProgress, resourceCounts, handleRead } = controller
  const { notes } = useBookNotes(book.id)
  const areNotesUnread = useNotesUnread()
  // A null id, or one that is no longer in the book's contents, finds nothing and gets the message
  // below. The hooks stand above that early return because React needs them to run in the same
  // order on every render.
  const chapter = studyProgress.chapters.find(({ id }) => id === chapterId)
  if (!chapter) return <EmptyState title="این فصل پیدا نشد" body="ممکن است فهرست کتاب عوض شده باشد." />

  // The button's text and its press use the same target, so the page it names is the page it
  // opens. The text shows the printed number, while `handleRead` gets the page as the target holds
  // it.
  const target = chapterReadTarget(chapter)
  const pages = chapterPages(chapter)
  // Counts the notes whose page lies in the chapter; a note without a page is skipped. In a book
  // of several volumes the same page number can occur in more than one, so there the note must
  // also belong to the chapter's volume.
  const noteCount = notes
    .filter(note => note.page !== null && pages.includes(note.page))
    .filter(note => !isMultiVolume(book) || isNoteInVolume(note, chapter.resourceId, firstVolumeId(book))).length
  // The tiles get null instead of 0 when nothing was counted and `areNotesUnread` is set, so that
  // they don't claim there are no notes. A count of 3 is passed as 3 either way, and 0 stays 0
  // once the flag is off.
  return (
    <StaggeredColumn staggerSeconds={0.05} className="gap-4">
      <ChapterHead book={book} chapter={chapter} />
      <ContinueReadingButton
        title={readTexts[target.state](printedPageText(book, target.resourceId, target.page))}
        action={controller.heroAction}
        onPress={() => handleRead(target.page, target.resourceId)}
        onCancel={controller.cancelHero}
      />
      <BookTileGrid
        tiles={chapterTiles(chapter, resourceCounts.shelves, noteCount || (areNotesUnread ? null : 0))}
        onOpen={onOpenSection}
      />
      <div>
        <SectionHeading>گفتارها</SectionHeading>
        <GoftarTimeline goftars={chapter.goftars} numbering={book} onRead={handleRead} />
      </div>
      {onAsk && (
        <AskZerivuCard
          label="از dazo دربارهٔ این فصل بپرس"
          onAsk={() => onAsk(`دربارهٔ «${chapter.title}» سؤال دارم: `)}
        />
      )}
    </StaggeredColumn>
  )
}

const chipClass = 'bg-surf px-2.5 py-1 text-[11.5px] inset-ring inset-ring-line'

function ChapterHead({ book, chapter }: { book: BookRecord; chapter: BookChapter }) {
  const { from, to } = chapterSpan(chapter)
  // `chapterSpan` gives 0 for an unknown page, which is replaced here before the text is made. A
  // span of 0 to 0 becomes 1 to 1, and 12 to 0 becomes 12 to 12.
  const span = pageSpanText(book, chapter.resourceId, from || 1, to || from || 1)
  return (
    <div className="flex items-center gap-3.5">
      <ChapterBadge number={chapter.idx} large />
      <div className="min-w-0 flex-1">
        <h2 className="font-black text-[19px] text-ink">{cleanChapterTitle(chapter.title)}</h2>
        <div className="mt-1.5 flex flex-wrap gap-1.5">
          <Badge className={chipClass} icon={<Icon name="book" size={13} />}>
            {joinParts([volumeLabelOf(book, chapter.resourceId), span])}
          </Badge>
          <Badge className={chipClass} icon={<Icon name="list" size={13} />}>
            {countLabel(chapter.goftars.length, 'گفتار')}
          </Badge>
        </div>
      </div>
    </div>
  )
}

/**
 * Pressing it only calls `onAsk`; the caller above builds the draft with the chapter's title.
 */
function AskZerivuCard({ label, onAsk }: { label: string; onAsk: () => void }) {
  return (
    <button
      type="button"
      onClick={onAsk}
      className="press-98 flex w-full items-center gap-3 rounded-vm-xl bg-brand-pick p-3 text-start inset-ring inset-ring-brand-mark/30"
    >
      <span className="grid size-10 shrink-0 place-items-center rounded-full bg-grad-orb text-on-brand">
        <SparkIcon size={20} />
      </span>
      <span className="min-w-0 flex-1 font-extrabold text-[13.5px] text-ink">{label}</span>
      <Icon name="fwd" size={16} className="shrink-0 text-faint" />
    </button>
  )
}
