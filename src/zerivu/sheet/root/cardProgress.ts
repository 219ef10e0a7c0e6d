import type { CardProgress } from '../../cards/cardHost'
import type { ChatDataPart, ChatMessage, ChatPart } from '../../chat/messages'

interface SavedCard {
  id: string
  state?: object
}

const isCards = (part: ChatPart): part is ChatDataPart => part.type === 'data-cards'

/** Merges the fields into the state of one card of a message. */
export function withCardProgress(
  messages: readonly ChatMessage[],
  messageId: string,
  cardId: string,
  progress: CardProgress,
): ChatMessage[] {
  const change = (card: SavedCard) => {
    if (card?.id !== cardId) return card
    const state = card.state ?? {}
    return { ...card, state: { ...state, ...(typeof progress === 'function' ? progress(state) : progress) } }
  }
  const changePart = (part: ChatPart): ChatPart => {
    const { items, ...rest } = (isCards(part) ? Object(part.data) : {}) as { items?: unknown }
    return Array.isArray(items) ? { ...(part as ChatDataPart), data: { ...rest, items: items.map(change) } } : part
  }
  return messages.map(message =>
    message.id === messageId ? { ...message, parts: message.parts.map(changePart) } : message,
  )
}
