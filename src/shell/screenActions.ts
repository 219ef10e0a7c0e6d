import type { BookRecord } from '@/core/nav/bookRecord'
import type { BookSection, TabId } from '@/core/nav/navEntry'
import type { GuideScreen } from '@/guides/guideRecords'
import type { Citation } from '@/zerivu/entry/citations'
import type { AskedExamSection, AskedExamSitting } from '@/zerivu/entry/tutorProps'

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
  /** The tutor on a book, with the text in its composer; the conversation goes on. */
  onAskDraft: (text: string, book: BookRecord) => void
  /** The tutor, with a new chat about a question of a duel; the book is named by its id in the catalogue. */
  onAskAboutQuestion: (text: string, entityId: number | null) => void
  /** The reader at a page of that book, when the catalogue has it. */
  onOpenBookPage: (entityId: number, resourceId: string | null, page: number) => void
  onAskSection: (section: AskedExamSection, sitting: AskedExamSitting) => void
  onOpenCitation: (citation: Citation) => void
  canOpenCitation: (citation: Citation) => boolean
  /** The tutor as a counsellor, who answers the text at once. */
  onAskCounsel: (text: string) => void
  /** As onAskCounsel, but the text waits in the composer. */
  onOpenCounsel: (text: string) => void
  /** False when there was nothing to open. */
  openTourScreen: (screen: GuideScreen) => boolean
  onToggleDark: () => void
}
