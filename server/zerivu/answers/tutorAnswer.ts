import type { ChatDataKind } from '@/zerivu/chat/dataKinds'

/** What the tutor says, before it is cut into a stream. */
export interface TutorAnswer {
  /** Markdown with formulas. */
  text: string
  /** What the tutor does before it answers, as the student reads it. */
  steps?: string[]
  /** The data parts that come before the text and after it. */
  before?: AnswerPart[]
  after?: AnswerPart[]
  /** True for an answer that costs nothing, such as a question in return. */
  free?: true
  /** True if nothing was found that most likely fits, so that the message may have been about no lesson at all. */
  unsure?: boolean
}

export interface AnswerPart {
  kind: ChatDataKind
  data: unknown
}
