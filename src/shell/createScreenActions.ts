import { pickContinueReading, readReadingPosition } from '@/books/store/positions'
import { isMultiVolume, resolveVolumeId } from '@/books/store/volumes'
import { latePart } from '@/core/launch/latePart'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useNavStack } from '@/core/nav/navStack'
import type { GuideScreen } from '@/guides/guideRecords'
import type { CatalogBook } from '@/library/data/libraryRecords'
import { setLibraryTab } from '@/library/libraryTab'
import { setStudyView } from '@/study/shared/studyPageState'
import { useThemeStore } from '@/ui/theme/themeStore'
import { canOpenCitation } from '@/zerivu/entry/citations'
import { openCitation } from '@/zerivu/entry/openCitation'
import { askAboutExamSection, askCounsel, openTutorFresh, openTutorWith } from '@/zerivu/entry/tutorDesk'
import type { ScreenActions } from './screenActions'

const nav = useNavStack.getState
const focusStart = latePart(() => import('./startFocus'), 'start')

const baseActions = {
  onBack: () => nav().back(),
  onSetTab: tab => nav().setTab(tab),
  onOpenBook: book => void nav().openBook(book),
  onOpenBookSection: (section, chapterId) => nav().openBookSection(section, chapterId),
  onContinue: continueReading,
  onOpenFocus: () => nav().openFocus(),
  onOpenStudyCrowd: () => nav().openStudyCrowd(),
  onStartFocus: () => {
    openTimer()
    void focusStart.load().then(focus => focus?.startFocusRound())
  },
  onBookFocus: book => {
    nav().openFocus()
    void focusStart.load().then(focus => focus?.startBookFocus(book))
  },
  onAsk: bookId => openTutorFresh(bookId),
  onAskFresh: draft => openTutorFresh(null, { draft }),
  onAskDraft: (draft, book) => openTutorWith(book.id, { draft }),
  onAskSection: askAboutExamSection,
  onAskCounsel: text => askCounsel(text, false),
  onOpenCounsel: text => askCounsel(text, true),
  onToggleDark: () => useThemeStore.getState().toggleDark(),
} satisfies Partial<ScreenActions>

export function createScreenActions(books: readonly BookRecord[], entities: readonly CatalogBook[]): ScreenActions {
  const bookOf = (entityId: number | null) => books.find(book => book.entityId === entityId)
  return {
    ...baseActions,
    onAskAboutQuestion: (draft, entityId) => openTutorFresh(bookOf(entityId)?.id ?? null, { draft }),
    onOpenBookPage: (entityId, resourceId, page) => {
      const book = bookOf(entityId)
      if (book) nav().openReaderAt(book, { page, resourceId })
    },
    onOpenCitation: citation => openCitation(entities, citation),
    canOpenCitation: citation => canOpenCitation(entities, citation),
    openTourScreen: screen => openTourScreen(screen, books),
  }
}

export function exploreLibrary(kind?: 'handouts') {
  setLibraryTab('explore', kind)
  nav().setTab('library')
}

export function openTimer() {
  setStudyView('timer')
  nav().setTab('study')
}

export function openPlanner() {
  setStudyView('plan')
  nav().setTab('study')
}

function continueReading(book: BookRecord, page: number | null, resourceId?: string | null) {
  if (!nav().openBook(book)) return
  if (isMultiVolume(book)) {
    const wanted = resourceId === undefined ? readReadingPosition(book.id)?.resourceId : resourceId
    nav().openReaderAt(book, { page, resourceId: resolveVolumeId(book, wanted) })
  } else nav().openReader(book, page)
}

function openTourScreen(screen: GuideScreen, books: readonly BookRecord[]): boolean {
  switch (screen) {
    case 'zerivu':
      openTutorFresh(null)
      return true
    case 'reader': {
      const last = pickContinueReading(books)
      if (last) continueReading(last.book, last.position.page, last.position.resourceId ?? null)
      return last !== null
    }
    case 'focus':
      openPlanner()
      return true
    case 'room':
      nav().openStudyCrowd()
      return true
    default:
      nav().setTab(screen)
      return true
  }
}
