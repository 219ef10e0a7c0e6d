import { SectionHeading } from '@/ui/surfaces/SectionHeading'
import type { DuelDetail } from '../data/duelRecords'
import { DuelReviewCard } from './DuelReviewCard'

interface DuelQuestionReviewProps {
  duel: DuelDetail
  /** Opens the page of the book that a question rests on. */
  onOpenPage: (resourceId: string | null, filePage: number) => void
  /** Opens the tutor with a question about the text. */
  onAsk: (text: string) => void
}

/** The questions played so far, with both answers. Draws nothing before the first. */
export function DuelQuestionReview({ duel, onOpenPage, onAsk }: DuelQuestionReviewProps) {
  // A question that the student has left open can still be answered, so it is not reviewed yet.
  const isOpen = duel.status === 'active' && duel.myTurn
  const played = duel.questions.filter(({ question, me }) => question && (me || !isOpen))
  if (!played.length) return null
  return (
    <section className="flex flex-col gap-3 pt-2">
      <SectionHeading>مرور سؤال‌ها</SectionHeading>
      {played.map(place => (
        <DuelReviewCard
          key={place.position}
          place={place}
          over={duel.status !== 'active'}
          opponent={duel.opponent.firstName}
          onOpenPage={onOpenPage}
          onAsk={onAsk}
        />
      ))}
    </section>
  )
}
