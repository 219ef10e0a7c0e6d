/*
 * Draws one row of the report: the label, a bar as wide as the share of points won, and the score
 * as text.
 */
import { m } from '@/ui/motion/m'
import type { QuizTypeScore } from '../quizRecords'
import { typeScoreLabel } from './reportTexts'

/** How the questions of one kind went. The bars grow one after another. */
export function QuizTypeBar({ type, index }: { type: QuizTypeScore; index: number }) {
  // Full marks get the brand colour, a part gets gold and nothing gets red. A score of 1 out of 4
  // gives a gold bar 25% wide. With a total of 0 the width is set to 0, which avoids a division by
  // zero.
  const { label, score, total } = type
  const color = score >= total ? 'bg-brand-mark' : score > 0 ? 'bg-gold' : 'bg-danger'
  return (
    <li className="grid grid-cols-[5.5rem_1fr_2.25rem] items-center gap-2.5 font-bold text-[12px]">
      <span className="truncate text-mut">{label}</span>
      <span aria-hidden className="h-2 overflow-hidden rounded-full bg-hover">
        <m.span
          className={`block h-full origin-right rounded-full ${color}`}
          style={{ width: `${total ? (100 * score) / total : 0}%` }}
          initial={{ scaleX: 0 }}
          animate={{ scaleX: 1 }}
          transition={{ duration: 0.7, delay: 0.25 + 0.08 * index, ease: [0.22, 0.8, 0.3, 1] }}
        />
      </span>
      <span className="text-end text-ink">{typeScoreLabel(type)}</span>
    </li>
  )
}
