/*
 * Shows how a duel came out and offers a new one. The result picks the icon and colours, while the
 * status decides how much follows: the tiles of correct answers and the reaction bar appear only
 * for a finished duel, so a declined or expired one goes from its closing line to the button. The
 * button asks for a challenge with no opponent named.
 */
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Card } from '@/ui/surfaces/Card'
import { challengeToDuel } from '../create/duelChallenge'
import type { DuelDetail } from '../data/duelRecords'
import { duelResultLabel } from '../data/duelTexts'
import { DuelReactionBar } from '../review/DuelReactionBar'
import { DuelRewardCard } from '../review/DuelRewardCard'
import { DuelCorrectTile } from './DuelCorrectTile'
import { endingLine } from './turnTexts'

/** The result of a duel that is over, and the way to another one. */
export function EndedPanel({ duel }: { duel: DuelDetail }) {
  // The reward card depends on `afarin` alone and not on a win, so any result that carries a
  // positive amount shows it.
  const { id, status, result, afarin, me, opponent } = duel
  // Switches the glow, the crown and the brand colours together. A draw gets its own icon, and
  // every other result, including null for a duel that ended without one, falls to the plain duel
  // icon.
  const isWin = result === 'win'
  return (
    <Card pad="lg" className="relative flex flex-col gap-4 overflow-clip">
      {isWin && (
        <div
          aria-hidden
          className="absolute inset-x-0 top-0 h-40 bg-radial-[ellipse_70%_100%_at_50%_0%] from-brand/28 to-transparent"
        />
      )}
      <div className="relative flex flex-col items-center text-center">
        <span
          className={mergeClassNames(
            'mb-2.5 grid size-15 place-items-center rounded-full',
            isWin ? 'bg-grad-brand text-on-brand shadow-vm-brand' : 'bg-raised text-mut inset-ring inset-ring-line',
          )}
        >
          <Icon name={isWin ? 'crown' : result === 'draw' ? 'users' : 'duel'} size={28} />
        </span>
        <h2 className={mergeClassNames('font-black text-[21px]', isWin ? 'text-brand-text' : 'text-ink')}>
          {duelResultLabel(duel)}
        </h2>
        <p className="text-balance text-[13px] text-mut leading-6">{endingLine(duel)}</p>
      </div>
      {afarin > 0 && <DuelRewardCard duelId={id} amount={afarin} draw={result === 'draw'} />}
      {status === 'finished' && (
        <>
          <div className="flex gap-2">
            <DuelCorrectTile label="تو" value={me.correct} side="me" />
            <DuelCorrectTile label={opponent.firstName} value={opponent.correct} side="opponent" />
          </div>
          <DuelReactionBar duelId={id} current={me.reaction} to={opponent.firstName} />
        </>
      )}
      <Button
        size="lg"
        variant="tonal"
        block
        icon={<Icon name="shuffle" size={18} />}
        onClick={() => challengeToDuel({ opponent: null })}
      >
        یه دوئل تازه
      </Button>
    </Card>
  )
}
