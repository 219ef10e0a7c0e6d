import { ProblemCard } from './problem/ProblemCard'
import { StepsCard } from './StepsCard'
import { TeachCard } from './TeachCard'
import { findTeachingCard } from './teachingCards'

interface AnswerCardProps {
  /** As the answer's text names the card. */
  id: string
  /** The data of the message's cards. */
  cards: unknown
  messageId: string
  /** The answer is still on its way, and its cards may come after its text. */
  writing: boolean
}

/** A teaching card at its place in the text of an answer. */
export function AnswerCard({ id, cards, messageId, writing }: AnswerCardProps) {
  const card = findTeachingCard(cards, id)
  // Keeps the place, so that the answer doesn't jump.
  if (!card) return writing ? <TeachCard kind="steps" aria-busy className="min-h-30" /> : null
  return card.kind === 'problem' ? (
    <ProblemCard card={card} messageId={messageId} />
  ) : (
    <StepsCard card={card} messageId={messageId} />
  )
}
