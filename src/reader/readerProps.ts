import type { BookChapter } from '@/books/progress/bookChapters'
import type { PageReadState } from '@/books/progress/useBookStudyProgress'
import type { BookRecord } from '@/core/nav/bookRecord'
import type { NoteAttachment } from '@/core/nav/navEntry'
import type { PageCapture } from './pageCapture'

/** The properties of the reader. Every page in them is a page of the file, counted from 1. */
export interface ReaderScreenProps {
  book: BookRecord
  /** The books that the switcher offers. */
  books: BookRecord[]
  chapters: readonly BookChapter[]
  /** A file of a study note, to be shown in place of the book's own. */
  attachment: NoteAttachment | null
  format: 'pdf' | 'html'
  sourceUrl: string | null
  /** The file is still being prepared, and its address will follow. */
  sourcePending: boolean
  sourceLabel: string | null
  /** Marks and bookmarks are stored under this id. */
  resourceId: string | null
  initialPage: number | null
  /** Changes when the host asks for another jump to `initialPage`. */
  jumpKey?: unknown
  /** The page of the file that carries printed page 1. */
  printedPageStart: number | null
  /** The file is a volume of the textbook, so the reading position, the outline and page notes apply. */
  isBookFile: boolean
  /** The file is the student's own. It gets fewer tools, and its pages are never paired. */
  ownFile: boolean
  volumeOnDevice?: (volumeId: string) => boolean | undefined
  roundForPage?: (page: number) => number
  /** Without a volume, it answers for the open one. */
  pageStateFor?: (page: number, volumeId?: string | null) => PageReadState
  onPageStudied?: (page: number) => void
  /** Called when the student pauses on another page, and when the app is hidden. */
  onPageReached?: (page: number) => void
  onTogglePageRead?: (page: number) => void
  onReadPageAgain?: (page: number) => void
  onOpenAttachment: (attachment: NoteAttachment) => void
  onOpenTextbookPage?: (page: number, volumeId: string | null) => void
  /** Without a page, the host picks one. */
  onOpenVolume?: (volumeId: string, page: number | null) => void
  onSwitchBook?: (book: BookRecord) => void
  onClose: () => void
  // Without the next four, the reader shows no button that leads to the tutor.
  /** Unlike the other callbacks, it takes the printed number, which is null before printed page 1. */
  onOpenAI?: (printedPage: number | null) => void
  onAskAI?: (capture: PageCapture, page: number) => void
  onAskAboutQuote?: (text: string) => void
  onAskAboutText?: (text: string, page: number) => void
}
