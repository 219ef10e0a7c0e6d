import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { useChangeCount } from '@/ui/motion/useChangeCount'
import { type DuelSide, sideTextColor } from '../shared/sides'
import css from './scoreboard.module.css'

/** One side's score in large digits. A Persian zero is a mere dot and would get lost, so it is drawn as a ring. */
export function DuelScoreDigits({ score, side }: { score: number; side: DuelSide }) {
  const changes = useChangeCount(score)
  return (
    <span
      key={changes}
      aria-hidden
      dir="ltr"
      className={mergeClassNames('inline-flex items-center', sideTextColor[side], changes > 0 && css.scorePop)}
    >
      {[...String(score)].map((digit, place) =>
        digit === '0' ? <span key={place} className={css.zero} /> : <span key={place}>{toPersianDigits(digit)}</span>,
      )}
    </span>
  )
}
