import { dataKindsWhere } from '../chat/dataKinds'
import type { ChatMessage } from '../chat/messages'
import { MessageCardSwitch } from './MessageCardSwitch'

const cardKinds = dataKindsWhere(({ card }) => card !== null)

/** Returns the cards under an answer, or null if it brought none. The conversation log shows them. */
export function answerCardsFor(message: ChatMessage, last: boolean, busy: boolean) {
  if (!message.parts.some(({ type }) => cardKinds.some(kind => type === `data-${kind}`))) return null
  return <MessageCardSwitch message={message} last={last} busy={busy} />
}
