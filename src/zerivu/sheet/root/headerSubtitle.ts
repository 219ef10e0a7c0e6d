import { toPersianDigits } from '@/core/format/persian'
import { type ChatMessage, findDataPart } from '../../chat/messages'

interface SubtitleState {
  counsel: boolean
  needsBook: boolean
  /** The tutor's book is still being looked up. */
  isBookLoading: boolean
  lastAnswer: ChatMessage | undefined
}

/** Returns the line under the tutor's name, or null. */
export function headerSubtitle({ counsel, needsBook, isBookLoading, lastAnswer }: SubtitleState): string | null {
  if (counsel) return null
  if (needsBook) return 'اول کتابت رو انتخاب کن'
  const quiz = findDataPart(lastAnswer, 'quiz')
  if (quiz) return quizLine(quiz)
  return isBookLoading ? 'یه لحظه…' : null
}

function quizLine(data: unknown) {
  const { status, scopeLabel, questions } = Object(data) as Record<string, unknown>
  const scope = typeof scopeLabel === 'string' && scopeLabel ? `، ${scopeLabel}` : ''
  if (status === 'finished') return `کارنامهٔ آزمونک${scope}`
  const count = Array.isArray(questions) ? questions.length : 0
  return `آزمونک${scope}، ${toPersianDigits(count)} سؤال`
}
