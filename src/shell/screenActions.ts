import type { BookRecord } from '@/core/nav/bookRecord'
import type { BookSection, TabId } from '@/core/nav/navEntry'
import type { GuideScreen } from '@/guides/guideRecords'
import type { Citation } from '@/zerivu/entry/citations'
import type { AskedExamSection, AskedExamSitting } from '@/zerivu/entry/tutorProps'

/** The actions that the root screen provides to its tabs and pages. */
export interface ScreenActions {
  onBack: () => void
  onSetTab: (tab: TabId) => void
  onOpenBook: (book: BookRecord) => void
  onOpenBookSection: (section: BookSection, chapterId?: string | null) => void
  /** Opens the book's page with the reader on top. Without `resourceId`, it opens the volume read last. */
  onContinue: (book: BookRecord, page: number | null, resourceId?: string | null) => void
  /** Opens the full-screen focus scene. */
  onOpenFocus: () => void
  onOpenStudyCrowd: () => void
  /** Starts a focus round and shows it in the study tab. */
  onStartFocus: () => void
  /** Starts a focus round on the book and shows it in the focus scene. */
  onBookFocus: (book: BookRecord) => void
  /** Opens the tutor with a new chat about the book. */
  onAsk: (bookId: string | null) => void
  /** Opens the tutor with a new chat and the text in its composer. */
  onAskFresh: (text: string) => void
  /** Opens the tutor on a book with the text in its composer, keeping the current conversation. */
  onAskDraft: (text: string, book: BookRecord) => void
  /** Opens the tutor with a new chat about a duel question. `entityId` is the book's id in the catalogue. */
  onAskAboutQuestion: (text: string, entityId: number | null) => void
  /** Opens the reader at a page of the book, if the catalogue has that book. */
  onOpenBookPage: (entityId: number, resourceId: string | null, page: number) => void
  onAskSection: (section: AskedExamSection, sitting: AskedExamSitting) => void
  onOpenCitation: (citation: Citation) => void
  canOpenCitation: (citation: Citation) => boolean
  /** Opens the tutor as a counsellor and sends the text at once. */
  onAskCounsel: (text: string) => void
  /** Works like `onAskCounsel`, but leaves the text in the composer. */
  onOpenCounsel: (text: string) => void
  /** Opens the screen that a tour belongs to. Returns false if there was nothing to open. */
  openTourScreen: (screen: GuideScreen) => boolean
  onToggleDark: () => void
}
