import type { BookRecord } from '@/core/nav/bookRecord'
import type { BookSection, TabId } from '@/core/nav/navEntry'

/** Today's rounds and focus minutes. */
export interface PomoStats {
  sessions: number
  minutes: number
}

/** A screen that a guide belongs to. */
export type GuideScreen = 'home' | 'library' | 'focus' | 'profile' | 'reader' | 'room' | 'zerivu'

/** What the root screen does for its tabs and pages. */
export interface ScreenActions {
  onBack: () => void
  onSetTab: (tab: TabId) => void
  onOpenBook: (book: BookRecord) => void
  onOpenBookSection: (section: BookSection, chapterId?: string | null) => void
  /** Opens the book's page and over it the reader; without a volume, in the one read last. */
  onContinue: (book: BookRecord, page: number | null, resourceId?: string | null) => void
  /** The full-screen focus scene. */
  onOpenFocus: () => void
  onOpenStudyCrowd: () => void
  /** A focus round, in the study tab. */
  onStartFocus: () => void
  /** A focus round on the book, in the focus scene. */
  onBookFocus: (book: BookRecord) => void
  /** The tutor, with a new chat about the book. */
  onAsk: (bookId: string | null) => void
  /** The tutor, with a new chat and the text in its composer. */
  onAskFresh: (text: string) => void
  /** The tutor as a counsellor, who answers the text at once. */
  onAskCounsel: (text: string) => void
  /** As onAskCounsel, but the text waits in the composer. */
  onOpenCounsel: (text: string) => void
  /** False when there was nothing to open. */
  openTourScreen: (screen: GuideScreen) => boolean
  onToggleDark: () => void
}

/** What each tab's screen is given. */
export interface TabProps {
  home: {
    books: BookRecord[]
    booksLoading: boolean
    todayFocusSeconds: number
    onStartFocus: () => void
    /** The study tab on its timer. */
    onOpenFocus: () => void
    onOpenTourScreen: ScreenActions['openTourScreen']
    hasTourScreen: (screen: GuideScreen) => boolean
    onOpenPlanner: () => void
    onOpenExam: (examId: string) => void
    // Absent until what they open stands.
    reading?: {
      onOpenBook: ScreenActions['onOpenBook']
      onContinue: ScreenActions['onContinue']
      onGoLibrary: () => void
    }
    onAskDraft?: (text: string) => void
    onOpenCounsel?: (text: string) => void
    onOpenRoom?: () => void
    onOpenOccasion?: () => void
  }
  study: {
    onAskDraft: (text: string) => void
    onAskCounsel: (text: string) => void
    onOpenCounsel: (text: string) => void
    // Absent until their pages stand.
    onGoLibrary?: () => void
    setFocusMode?: (on: boolean) => void
    onOpenCrowd?: () => void
  }
  library: {
    books: BookRecord[]
    booksLoading: boolean
    onOpenBook: ScreenActions['onOpenBook']
  }
  profile: {
    books: BookRecord[]
    pomoStats: PomoStats
    onToggleDark: () => void
    onGoTab: (tab: TabId) => void
    onOpenTourScreen: ScreenActions['openTourScreen']
    onOpenMemory?: () => void
  }
}
