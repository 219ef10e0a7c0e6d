import { type ChatMessage, findDataPart } from '../chat/messages'

/**
 * Returns the messages that stay drawn wherever the student scrolls: the last one, the last question, quizzes that are
 * being answered, and what is playing.
 */
export function keptRows(messages: readonly ChatMessage[], playingId: string | null): number[] {
  const lastQuestion = messages.findLastIndex(({ role }) => role === 'user')
  return messages.flatMap((message, index) => {
    const isKept =
      index === lastQuestion || index === messages.length - 1 || message.id === playingId || hasOpenQuiz(message)
    return isKept ? index : []
  })
}

function hasOpenQuiz(message: ChatMessage) {
  const quiz = findDataPart(message, 'quiz')
  return quiz !== null && (quiz as { status?: unknown }).status !== 'finished'
}

/** Joins the rows in view with the kept ones, in order. */
export const drawnRows = (inView: readonly number[], kept: readonly number[], count: number) =>
  [...new Set([...inView, ...kept])].filter(index => index >= 0 && index < count).sort((a, b) => a - b)
