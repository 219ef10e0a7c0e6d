import type { BookRecord } from '@/core/nav/bookRecord'
import type { WalletSheetName } from '@/economy/sheets/appWalletSheet'
import type { ChatFilePart } from '../chat/messages'
import type { ReaderQuote } from '../chat/questionContext'
import type { Citation } from './citations'

// The types that the tutor's panel shares with the screens around it.

/** A question that a screen puts to the tutor. */
export interface ZerivuAsk {
  text: string
  mode: 'counsel' | 'lesson'
  /** If true, the text is put into the composer instead of being sent. */
  draft: boolean
  /** The part of an exam that the question is about. */
  exam?: { id: string; label: string }
}

/** The fields of an exam's section that are needed to ask the tutor about it. */
export interface AskedExamSection {
  id: string
  subject: string
  book_ref: string | null
  whole_book: boolean
  ranges: { from: number; to: number }[]
}

export interface AskedExamSitting {
  day: string | null
  title: string
}

export interface TutorBookEntry {
  /** The book's id in the catalogue. */
  id: number
  book: BookRecord
  meta: string
}

export interface TutorTopic {
  id: string
  label: string
  parentId: string | null
  number: number | null
  /** These are printed page numbers, not pages of the file. */
  pageStart: number | null
  pageEnd: number | null
  resourceId: string | null
  /** The volume's name, if the book has several volumes. */
  volume: string | null
}

/** Where an answer can send the student. */
export interface TutorPlace {
  target: 'planner' | 'exam' | 'timer' | 'library' | 'focus' | 'room' | 'duels' | 'memory'
  day?: string | null
  examId?: string | null
}

export interface TutorFrame {
  open: boolean
  /** True when the panel is beside the pages instead of covering them. */
  docked: boolean
  layer: number
}

export interface ZerivuProps extends TutorFrame {
  studentName: string
  books: TutorBookEntry[]
  /** False while the list of books is still loading. */
  areBooksKnown: boolean
  /** True once the book is known that this opening is about. What begins a conversation waits for it. */
  isBookSelected: boolean
  /** The topics of the book that the tutor answers from. */
  topics: TutorTopic[]
  /** The printed page that the next question is about. */
  initialPage: number | null
  /** The volume of that page. */
  initialVolume: string | null
  onPageSpent: () => void
  initialFiles: ChatFilePart[]
  onFilesChange: (files: ChatFilePart[]) => void
  draft: string
  onDraftChange: (draft: string) => void
  quote: ReaderQuote | null
  onQuoteChange: (quote: ReaderQuote | null) => void
  /** Changes each time the tutor is opened afresh. It then goes on with the last conversation, or starts a new one. */
  newChatKey: number
  /** Changes each time the tutor is opened for a lesson, whatever its mode was. */
  lessonKey: number
  ask: ZerivuAsk | null
  /** Called before the question is asked, so that it is asked only once. */
  onAskTaken: () => void
  onOpenCitation: (citation: Citation) => void
  canOpenCitation: (citation: Citation) => boolean
  onOpenPrintedPage: (page: number, resourceId?: string | null) => void
  onOpenWallet: (sheet: WalletSheetName) => void
  onExploreBooks: () => void
  onOpenPlanner: () => void
  onOpenPlace: (place: TutorPlace) => void
  onClose: () => void
}
