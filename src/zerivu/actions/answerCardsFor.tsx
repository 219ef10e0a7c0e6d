import { dataKindsWhere } from '../chat/dataKinds'
import { type ChatMessage, messageText } from '../chat/messages'
import { hasAnswered } from '../chat/session/answerContent'
import { MessageCardSwitch } from './MessageCardSwitch'

const cardKinds = dataKindsWhere(({ card }) => card !== null)

/** Returns the cards under an answer, or null if it brought none. The conversation log shows them. */
export function answerCardsFor(message: ChatMessage, last: boolean, busy: boolean) {
  const hasCard = message.parts.some(({ type }) => cardKinds.some(kind => type === `data-${kind}`))
  // An answer that says nothing else has a card of a kind that only newer versions of the app know.
  const hasUnknownCard = !(busy && last) && !messageText(message) && hasAnswered(message)
  return hasCard || hasUnknownCard ? <MessageCardSwitch message={message} last={last} busy={busy} /> : null
}
