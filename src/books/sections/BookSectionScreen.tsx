/*
 * Draws one section of a book as a sticky bar, the section's content and a viewer for media.
 * `section` and `param` choose both the bar's texts and the content, so the two must be read the
 * same way in `barTexts` and `SectionView`. Sections without a case of their own are shelves,
 * looked up in `resources` by the key of their route. An item pressed in a shelf comes back
 * through `onView`, which shows it here or hands it to `resources`.
 */
import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { BookSection } from '@/core/nav/navEntry'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import type { OpenSection } from '../controls/BookTileGrid'
import { StickyPageBar } from '../controls/StickyPageBar'
import { useScrolledPast } from '../controls/useScrolledPast'
import type { BookPageController } from '../page/useBookPageController'
import { bookShortTitle } from '../store/bookLookup'
import { markResourceSeen } from '../store/resourceMarks'
import type { BookResources, ShelfResource } from './bookResources'
import { ChapterScreen } from './chapters/ChapterScreen'
import { ChaptersSection } from './chapters/ChaptersSection'
import { ProgressSection } from './chapters/ProgressSection'
import { MaterialsSection } from './materials/MaterialsSection'
import { MediaViewer } from './materials/MediaViewer'
import { MineSection } from './mine/MineSection'
import { isMediaFormat } from './resourceFormats'
import { bookSectionTitles, shelfRouteOf } from './sectionRoutes'
import { FocusTimeSection } from './time/FocusTimeSection'

export interface BookSectionScreenProps {
  section: BookSection
  /** A chapter's id for `chapter`, a shelf for `materials`, and what the student came to do for `mine`. */
  param: string | null
  book: BookRecord
  controller: BookPageController
  /**
   * While this is null the shelf sections show an empty state and the media viewer is left out;
   * the other sections still render.
   */
  resources: BookResources | null
  onBack: () => void
  onOpenSection: OpenSection
  /** Opens the tutor with the text as the start of a question. */
  onAsk?: (draft: string) => void
  onFocus: () => void
  onOpenNote: (noteId: string) => void
  onNewNote: () => void
}

/**
 * Shared by the bar and the column below it, so that their contents keep the same width.
 */
const widthClass = 'max-w-160'

export function BookSectionScreen(props: BookSectionScreenProps) {
  const { section, book, resources, onBack } = props
  const [viewed, setViewed] = useState<ShelfResource | null>(null)

  // Media goes to the viewer on this screen, and everything else to `resources.open`. A locked
  // handout takes the second path even if it is media. An item without a handout has nothing to
  // lock, so a plain video or audio format passes the check.
  function view(item: ShelfResource) {
    if (isMediaFormat(item.format) && !item.handout?.locked) setViewed(item)
    else resources?.open(item.id)
  }

  // The progress section ends in a sticky footer with its own bottom padding and safe area, so it
  // is the one section that goes without the padding here. The viewer stays mounted while `viewed`
  // is null, and closing it just clears that value.
  return (
    <div dir="rtl" className="flex min-h-full flex-col">
      <BookSectionPageBar {...barTexts(props)} onBack={onBack} />
      <div
        className={mergeClassNames(
          'mx-auto flex w-full flex-1 flex-col gap-3 px-4.5 pt-2',
          widthClass,
          section !== 'progress' && 'pb-[calc(40px+var(--study-safe-area-bottom))]',
        )}
      >
        <SectionView {...props} onView={view} />
      </div>
      {resources && (
        <MediaViewer
          resource={viewed}
          onShown={({ id }) => markResourceSeen(book.id, id)}
          onClose={() => setViewed(null)}
        />
      )}
    </div>
  )
}

/**
 * Undefined while the resources are null or when no shelf has the route's key. Both callers have
 * to deal with that: the bar falls back to a fixed title, and the content shows a message or
 * nothing.
 */
function findShelf({ section, param, resources }: BookSectionScreenProps) {
  const key = shelfRouteOf(section, param)?.key
  return resources?.shelves.find(shelf => shelf.key === key)
}

function barTexts(props: BookSectionScreenProps) {
  const { section, book, controller } = props
  // The chapter screen has a large heading with the chapter's title, so the bar keeps to the
  // book's short title in small type, without a subtitle.
  if (section === 'chapter') return { title: bookShortTitle(book), quiet: true }
  // The shelf's own label wins. The fixed title covers sections that are not shelves, and shelves
  // that have not been found yet.
  const title = findShelf(props)?.label ?? bookSectionTitles[section]
  const chapterCount = toPersianDigits(controller.studyProgress.chapters.length)
  return { title, subtitle: section === 'chapters' ? `${bookShortTitle(book)}، ${chapterCount} فصل` : book.title }
}

function SectionView(props: BookSectionScreenProps & { onView: (item: ShelfResource) => void }) {
  const { section, param, book, controller, resources, onOpenSection, onAsk } = props
  const progress = controller.studyProgress
  // Stays undefined without `onAsk`, so the children can tell that asking is not offered. The
  // draft ends in a colon and a space, ready for the student to type on.
  const askAbout = onAsk && ((item: ShelfResource) => onAsk(`از «${item.title}» بپرسم: `))
  // These cases come before the check for null resources because they can do without them; `mine`
  // passes the null on.
  switch (section) {
    case 'progress':
      return <ProgressSection book={book} progress={progress} />
    case 'chapters':
      return <ChaptersSection book={book} chapters={progress.chapters} onOpen={id => onOpenSection('chapter', id)} />
    case 'chapter':
      return (
        <ChapterScreen
          book={book}
          chapterId={param}
          controller={controller}
          onOpenSection={onOpenSection}
          onAsk={onAsk}
        />
      )
    case 'time':
      return <FocusTimeSection book={book} onFocus={props.onFocus} />
    case 'mine':
      return (
        <MineSection
          book={book}
          controller={controller}
          resources={resources}
          intent={param}
          onOpenNote={props.onOpenNote}
          onNewNote={props.onNewNote}
          onAsk={askAbout}
          onAskPodcast={onAsk && (() => onAsk('برام یه پادکست بساز دربارهٔ '))}
        />
      )
  }
  // From here on the section is a shelf, which has nothing to list without resources.
  if (!resources) return <EmptyState title="چیزی اینجا نیست" body="برای این کتاب هنوز منبعی اضافه نشده." />
  const shelf = findShelf(props)
  if (!shelf) {
    // A shelf missing during loading may still arrive, so nothing is drawn until loading has
    // ended. Only then is it reported as not found.
    return !resources.loading && <EmptyState title="این بخش پیدا نشد" body="ممکن است این دسته برداشته شده باشد." />
  }
  // The route's param can carry a chapter as well as the shelf's key, as the tiles on a chapter's
  // screen do. That chapter's id is passed on, or null when the shelf was opened for the whole
  // book.
  return (
    <MaterialsSection
      book={book}
      shelf={shelf}
      chapters={progress.chapters}
      initialChapterId={shelfRouteOf(section, param)?.chapterId ?? null}
      resources={resources}
      onView={props.onView}
      onAsk={askAbout}
    />
  )
}

interface BookSectionPageBarProps {
  title: string
  subtitle?: string
  /** Shows the title small, for a section that has a heading of its own. */
  quiet?: boolean
  onBack: () => void
}

function BookSectionPageBar({ title, subtitle, quiet, onBack }: BookSectionPageBarProps) {
  const [bar, isStuck] = useScrolledPast(4)
  return (
    <StickyPageBar ref={bar} isStuck={isStuck} widthClass={widthClass} onBack={onBack}>
      <div className="min-w-0 flex-1">
        <h1 className={quiet ? 'truncate font-bold text-[13px] text-mut' : 'truncate font-black text-[17px] text-ink'}>
          {title}
        </h1>
        {subtitle && <p className="truncate text-[11.5px] text-faint">{subtitle}</p>}
      </div>
    </StickyPageBar>
  )
}
