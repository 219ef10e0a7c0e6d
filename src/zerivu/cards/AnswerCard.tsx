import { ProblemCard } from './problem/ProblemCard'
import { StepsCard } from './StepsCard'
import { TeachCard } from './TeachCard'
import { findTeachingCard } from './teachingCards'
import { UnreadableCard } from './UnreadableCard'

interface AnswerCardProps {
  /** As the answer's text names the card. */
  id: string
  /** The data of the message's cards. */
  cards: unknown
  messageId: string
  /** The answer is still on its way, and its cards may come after its text. */
  writing: boolean
  /** The answer consists of its cards, without a word around them. */
  isAlone?: boolean
}

/** A teaching card at its place in the text of an answer. */
export function AnswerCard({ id, cards, messageId, writing, isAlone }: AnswerCardProps) {
  const card = findTeachingCard(cards, id)
  if (!card || (card.kind !== 'problem' && !card.steps.length)) {
    // Keeps the place, so that the answer doesn't jump.
    if (writing) return <TeachCard kind="steps" aria-busy className="min-h-30" />
    return isAlone ? <UnreadableCard /> : null
  }
  return card.kind === 'problem' ? (
    <ProblemCard card={card} messageId={messageId} />
  ) : (
    <StepsCard card={card} messageId={messageId} />
  )
}
