import { dataKindsWhere } from '../dataKinds'
import { type ChatMessage, findDataPart, messageText } from '../messages'

/** Parts that only go with a text, or only tell that there is no answer. */
const emptyKinds = dataKindsWhere(({ countsAs }) => countsAs === 'nothing')

/** Returns true if the answer has a text or a card that says something by itself. */
export const hasAnswered = (answer: ChatMessage) =>
  messageText(answer) !== '' ||
  answer.parts.some(({ type }) => type.startsWith('data-') && !emptyKinds.some(kind => type === `data-${kind}`))

const possessions = dataKindsWhere(({ countsAs }) => countsAs === 'possession')

/** Returns true if the answer holds something that the student goes on using. */
export const holdsPossession = (answer: ChatMessage) => possessions.some(kind => findDataPart(answer, kind) !== null)

/** Returns true if the message tells the student why there is no answer. */
export const hasRefused = (answer: ChatMessage) =>
  findDataPart(answer, 'error') !== null || findDataPart(answer, 'velmor-out') !== null

/** These parts come at the end of an answer, so nothing is missing after them. */
export const hasEnded = (answer: ChatMessage) =>
  (['error', 'cost', 'velmor-out', 'quiz'] as const).some(kind => findDataPart(answer, kind) !== null)

/** Returns true until the server has closed the answer's text, because the rest of it may still be missing. */
export const isTextOpen = ({ parts }: ChatMessage) =>
  parts.some(part => part.type === 'text' && part.state === 'streaming')

export const isWhole = (answer: ChatMessage) => hasAnswered(answer) && hasEnded(answer) && !isTextOpen(answer)

export interface RunningAnswer {
  answer: { message: ChatMessage }
  /** The id under which the answer stands in the list, or null before its first chunk. */
  shownId: string | null
  /** The answer that this one is to replace. It returns if nothing comes. */
  replaced: ChatMessage | null
}

/** Returns the list as it stands when the answer ends here. One that never said anything leaves the earlier answer. */
export function settle(messages: ChatMessage[], { answer, shownId, replaced }: RunningAnswer): ChatMessage[] {
  const { message } = answer
  const isAnswered = hasAnswered(message)
  const index = messages.findLastIndex(({ id }) => id === shownId)
  const ending = [
    ...(replaced && !isAnswered ? [replaced] : []),
    ...(index >= 0 && (isAnswered || hasRefused(message)) ? [messages[index]!] : []),
  ]
  return index < 0 ? [...messages, ...ending] : messages.toSpliced(index, 1, ...ending)
}
