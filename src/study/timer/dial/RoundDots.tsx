import { toPersianDigits } from '@/core/format/persian'
import css from './TimerDial.module.css'

/** The focus rounds of a cycle. */
export function RoundDots({ rounds, done, isFocus }: { rounds: number; done: number; isFocus: boolean }) {
  if (!rounds) return null
  const stateOf = (round: number) => {
    if (round < done) return 'done'
    return isFocus && round === done ? 'current' : undefined
  }
  return (
    <div role="img" aria-label={`${toPersianDigits(done)} از ${toPersianDigits(rounds)} دور`} className={css.rounds}>
      {Array.from({ length: rounds }, (_, round) => (
        <span key={round} className={css.round} data-state={stateOf(round)} />
      ))}
    </div>
  )
}
