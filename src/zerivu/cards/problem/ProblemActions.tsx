/*
 * Shows the buttons that fit the state of one problem, and hands every click to `problem`. Hints
 * are offered until the problem is solved or the solution is open. Opening the solution takes its
 * own button away and brings the one for another problem. With no `expected` answer to check
 * against, the student then marks the result as right or wrong, once.
 */
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import type { TeachingCard } from '../teachingCards'
import type { Problem } from './useProblem'

const small = (name: IconName) => <Icon name={name} size={16} strokeWidth={2.2} />

/** The buttons under a problem. Which of them are there depends on how far the student is. */
export function ProblemActions({ card, problem }: { card: TeachingCard; problem: Problem }) {
  // `canSend` only disables the two buttons that ask for something in the conversation. Hints, the
  // solution and marking oneself don't depend on it.
  const { expected, isSolved, last, canSend } = problem
  // `hints` counts the opened ones. With two hints on the card, 0 offers the first, 1 the next,
  // and at 2 the button goes.
  const { hints, solution, selfMarked } = card.state
  return (
    <div className="flex flex-wrap gap-2 empty:hidden">
      {!isSolved && !solution && hints < card.hints.length && (
        <Button size="sm" variant="secondary" icon={small('bulb')} onClick={problem.openHint}>
          {hints === 0 ? 'یه اشاره' : 'اشارهٔ بعدی'}
        </Button>
      )}
      {!isSolved && last && (
        <Button
          isFinal
          size="sm"
          variant="secondary"
          icon={small('help')}
          disabled={!canSend}
          onClick={problem.askWhereWrong}
        >
          کجام اشتباهه؟
        </Button>
      )}
      {!solution && (card.steps.length > 0 || card.answer) && (
        <Button isFinal size="sm" variant={expected ? 'ghost' : 'primary'} onClick={problem.openSolution}>
          {expected ? 'راه کامل' : 'حل کردم، راه‌حل رو ببینم'}
        </Button>
      )}
      {!expected && solution && !selfMarked && (
        <>
          <Button isFinal size="sm" icon={small('check')} onClick={() => problem.markSelf('right')}>
            درست زدم
          </Button>
          <Button isFinal size="sm" variant="secondary" onClick={() => problem.markSelf('wrong')}>
            غلط زدم
          </Button>
        </>
      )}
      {(isSolved || solution) && (
        <Button
          isFinal
          size="sm"
          variant="tonal"
          icon={small('repeat')}
          disabled={!canSend}
          onClick={problem.askForAnother}
        >
          یکی دیگه مثل این
        </Button>
      )}
    </div>
  )
}
