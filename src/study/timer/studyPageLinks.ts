import type { Citation } from '@/zerivu/entry/citations'
import type { AskedExamSection, AskedExamSitting } from '@/zerivu/entry/tutorProps'

/** What the study page passes on from the screen around it. */
export interface StudyPageLinks {
  onGoLibrary: () => void
  /** Opens the tutor with the text in its composer. */
  onAskDraft: (text: string) => void
  onOpenCitation: (citation: Citation) => void
  canOpenCitation: (citation: Citation) => boolean
  onAskCounsel: (text: string) => void
  onOpenCounsel: (text: string) => void
  onAskSection: (section: AskedExamSection, sitting: AskedExamSitting) => void
  onOpenCrowd: () => void
}
