import type { BookRecord } from '@/core/nav/bookRecord'
import type { HandoutEntry } from '@/library/data/libraryRecords'
import type { ScreenActions } from '../screenActions'

/** The callbacks with which the home screen opens books and the library. */
export interface HomeReading extends Pick<ScreenActions, 'onOpenBook' | 'onContinue'> {
  onGoLibrary: () => void
  /** Opens the library on its explore tab. */
  onExplore: (kind?: 'handouts') => void
}

export interface HomeScreenProps extends HomeReading {
  books: BookRecord[]
  booksLoading: boolean
  todayFocusSeconds: number
  onStartFocus: () => void
  /** Opens the study tab on its timer. */
  onOpenFocus: () => void
  onOpenTourScreen: ScreenActions['openTourScreen']
  onOpenPlanner: () => void
  onOpenExam: (examId: string) => void
  /** Opens the tutor with a new chat and the text in its composer. */
  onAskDraft: (text: string) => void
  onOpenCounsel: (text: string) => void
  onOpenHandout: (entry: HandoutEntry) => void
  onOpenRoom: () => void
  onOpenOccasion: () => void
}
