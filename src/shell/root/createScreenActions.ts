import { pickContinueReading, readReadingPosition } from '@/books/store/positions'
import { isMultiVolume, resolveVolumeId } from '@/books/store/volumes'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useNavStack } from '@/core/nav/navStack'
import { setStudyView } from '@/study/shared/studyPageState'
import { useThemeStore } from '@/ui/theme/themeStore'
import type { GuideScreen, ScreenActions } from '../screenActions'
import { askCounsel, openTutorFresh, openTutorWithDraft } from './tutorDesk'

const nav = useNavStack.getState
const loadFocus = () => import('./startFocus')

const baseActions = {
  onBack: () => nav().back(),
  onSetTab: tab => nav().setTab(tab),
  onOpenBook: book => void nav().openBook(book),
  onOpenBookSection: (section, chapterId) => nav().openBookSection(section, chapterId),
  onContinue: continueReading,
  onOpenFocus: () => nav().openFocus(),
  onOpenStudyCrowd: () => nav().openStudyCrowd(),
  onStartFocus: () => {
    nav().setTab('study')
    void loadFocus().then(focus => focus.startFocusRound())
  },
  onBookFocus: book => {
    nav().openFocus()
    void loadFocus().then(focus => focus.startBookFocus(book))
  },
  onAsk: openTutorFresh,
  onAskFresh: openTutorWithDraft,
  onAskCounsel: text => askCounsel(text, false),
  onOpenCounsel: text => askCounsel(text, true),
  onToggleDark: () => useThemeStore.getState().toggleDark(),
} satisfies Partial<ScreenActions>

export function createScreenActions(books: readonly BookRecord[]): ScreenActions {
  return { ...baseActions, openTourScreen: screen => openTourScreen(screen, books) }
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
