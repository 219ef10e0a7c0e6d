import { dataKindsWhere } from '../chat/dataKinds'
import { type ChatMessage, findDataPart, lastUserMessage } from '../chat/messages'

// Decides what the log scrolls to when its messages change.

interface FollowedMessages {
  ids: readonly string[]
  /** The id of the student's last message. */
  question: string | null
  /** Names the cards of the last message, if it has some that matter. */
  cards: string | null
  /** The question that the student has just asked. Only its bubble plays an entrance. */
  asked: string | null
  /** Where this change leads: to an element by its `data-question`, or to the end. */
  move: { to: string } | { to: null } | null
}

export const nothingFollowed: FollowedMessages = { ids: [], question: null, cards: null, asked: null, move: null }

/** Cards that come to the top of the view when they appear. */
const arrivingCards = dataKindsWhere(({ card }) => card === 'scrolled-to')

function cardKey(message: ChatMessage | undefined) {
  if (message?.role !== 'assistant') return null
  const kind = arrivingCards.find(one => findDataPart(message, one) !== null)
  if (!kind) return null
  const { id } = Object(findDataPart(message, kind)) as { id?: unknown }
  return typeof id === 'string' ? `${kind}:${id}` : kind
}

/** Returns `before` itself as long as the same messages hold the same cards, which is so while an answer streams. */
export function followMessages(before: FollowedMessages, messages: readonly ChatMessage[]): FollowedMessages {
  const question = lastUserMessage(messages)?.id ?? null
  const cards = cardKey(messages.at(-1))
  const isSame = messages.length === before.ids.length && messages.every(({ id }, index) => id === before.ids[index])
  if (isSame && cards === before.cards) return before

  const known = new Set(before.ids)
  // While a conversation goes on, only its last question and the answer to it can be new.
  const goesOn = messages.slice(0, -2).every(({ id }) => known.has(id))
  const next = { ids: messages.map(({ id }) => id), question, cards, asked: before.asked, move: null }
  if (question !== before.question) {
    const isNew = question !== null && !known.has(question) && goesOn
    return { ...next, asked: isNew ? question : null, move: { to: isNew ? question : null } }
  }
  const hasNewCards = cards !== null && cards !== before.cards && goesOn
  return { ...next, move: hasNewCards ? { to: `cards:${messages.at(-1)!.id}` } : null }
}
