import { type ChatMessage, lastUserMessage } from './messages'
import { asksBack, canAskAgain, openPhotoQuestion } from './photoQuestion'

// A question may be paid for although its whole answer never came. The student can go on with another question and still
// ask for that answer later, which costs nothing then.

/** True for the message that ends what there is of a lost question. The last question is no such one: it can be repeated. */
const endsLostQuestion = (messages: readonly ChatMessage[], index: number) =>
  messages[index + 1]?.role === 'user' && Boolean(lastUserMessage(messages.slice(0, index + 1))?.metadata?.unanswered)

/** Returns true if an earlier question, which ends with this message, was lost and can be asked again. */
export const canAskLost = (messages: readonly ChatMessage[], index: number) =>
  endsLostQuestion(messages, index) && canAskAgain(withQuestionLast(messages, messages[index]!.id))

/**
 * Moves the question that ends with the given message to the end of its conversation, where it can be repeated. If it
 * replies to a card that asked back, it makes no sense alone, so the card and its question go with it.
 */
export function withQuestionLast(messages: readonly ChatMessage[], endId: string): ChatMessage[] {
  const end = messages.findIndex(({ id }) => id === endId) + 1
  const isBegin = ({ role }: ChatMessage, at: number) => at < end && role === 'user' && !asksBack(messages[at - 1])
  const begin = Math.max(0, messages.findLastIndex(isBegin))
  return [...messages.slice(0, begin), ...messages.slice(end), ...messages.slice(begin, end)]
}

/** Returns all questions whose photos are still needed, because a whole answer has yet to come. */
export function openPhotoQuestions(messages: readonly ChatMessage[]): ChatMessage[] {
  const ends = messages.flatMap((_, index) =>
    index === messages.length - 1 || endsLostQuestion(messages, index) ? index + 1 : [],
  )
  return [...new Set(ends.flatMap(end => openPhotoQuestion(messages.slice(0, end)) ?? []))]
}
