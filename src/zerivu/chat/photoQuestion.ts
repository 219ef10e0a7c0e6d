import { dataKindsWhere } from './dataKinds'
import { type ChatMessage, findDataPart, lastUserMessage, photosOf } from './messages'
import { hasAnswered } from './session/answerContent'

// A question and its photos are parted when the conversation is saved, and a question without its photos would be
// charged for an answer to something else.

const hadPhotos = (message: ChatMessage) => photosOf(message).length > 0 || Boolean(message.metadata?.droppedPhotos)

const askingKinds = dataKindsWhere(({ countsAs }) => countsAs === 'question')

/** Returns true if the tutor needs to know more before it answers. */
export const asksBack = (message: ChatMessage | undefined) =>
  askingKinds.some(kind => findDataPart(message, kind) !== null)

const isAnswer = (message: ChatMessage) => message.role === 'assistant' && hasAnswered(message) && !asksBack(message)

/**
 * Returns the question whose photos the last one is about. That may be an earlier question, if there was no answer in
 * between: the tutor may first ask which of a photo's questions it should answer.
 */
function photoQuestion(messages: readonly ChatMessage[]): ChatMessage | undefined {
  const end = messages.findLastIndex(({ role }) => role === 'user')
  const index = messages.findLastIndex((message, at) => at <= end && (hadPhotos(message) || isAnswer(message)))
  const found = messages[index]
  return found?.role === 'user' ? found : undefined
}

/** Returns the question whose photos the end of the conversation still needs, because no whole answer has come. */
export function openPhotoQuestion(messages: readonly ChatMessage[]): ChatMessage | undefined {
  const last = messages.at(-1)
  const isClosed = last && isAnswer(last) && !lastUserMessage(messages)?.metadata?.unanswered
  return isClosed ? undefined : photoQuestion(messages)
}

/** False if there is no question yet, or if the photos that the last one is about are gone. */
export function canAskAgain(messages: readonly ChatMessage[]): boolean {
  const question = lastUserMessage(messages)
  const isAboutPhoto = question?.metadata?.pick || findDataPart(messages.at(-1), 'pick') !== null
  const needed = isAboutPhoto ? photoQuestion(messages) : question
  return needed !== undefined && !needed.metadata?.droppedPhotos
}

/** Gives a question back the photos that its saved copy lacks. */
export function withPhotos(question: ChatMessage, photos: ChatMessage['parts']): ChatMessage {
  const { droppedPhotos: _gone, ...metadata } = question.metadata ?? {}
  return { ...question, parts: [...photos, ...question.parts], metadata }
}
