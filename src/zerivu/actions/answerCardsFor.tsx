import type { ChatDataKind, ChatMessage } from '../chat/messages'
import { MessageCardSwitch } from './MessageCardSwitch'

const cardKinds: ChatDataKind[] = [
  'velmor-out',
  'quiz-offer',
  'quiz',
  'podcast-setup',
  'clarify',
  'pick',
  'podcast',
  'lesson',
  'counselOffer',
  'planWriting',
  'examDraft',
  'reportMemory',
  'planView',
  'plan',
  'widgets',
]

/** Returns the cards under an answer, or null if it brought none. The conversation log shows them. */
export function answerCardsFor(message: ChatMessage, last: boolean, busy: boolean) {
  if (!message.parts.some(({ type }) => cardKinds.some(kind => type === `data-${kind}`))) return null
  return <MessageCardSwitch message={message} last={last} busy={busy} />
}
