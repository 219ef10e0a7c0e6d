import { toPersianDigits } from '@/core/format/persian'
import { type ChatMessage, findDataPart } from '../../chat/messages'

interface SubtitleState {
  counsel: boolean
  needsBook: boolean
  /** Null until the book is known. */
  bookLabel: string | null
  lastAnswer: ChatMessage | undefined
}

/** Returns the line under the tutor's name, or null. */
export function headerSubtitle({ counsel, needsBook, bookLabel, lastAnswer }: SubtitleState): string | null {
  if (counsel) return null
  if (needsBook) return 'اول کتابت رو انتخاب کن'
  const quiz = findDataPart(lastAnswer, 'quiz')
  if (quiz) return quizLine(quiz)
  return bookLabel ? null : 'یه لحظه…'
}

function quizLine(data: unknown) {
  const { status, scopeLabel, questions } = Object(data) as Record<string, unknown>
  const scope = typeof scopeLabel === 'string' && scopeLabel ? `، ${scopeLabel}` : ''
  if (status === 'finished') return `کارنامهٔ آزمونک${scope}`
  const count = Array.isArray(questions) ? questions.length : 0
  return `آزمونک${scope}، ${toPersianDigits(count)} سؤال`
}
