/*
 * Tells the student that the opponent has the turn, what happens after it and how long it may
 * take, and lets them send a reaction meanwhile. Nothing here moves the duel on.
 */
import { Icon } from '@/ui/icons/Icon'
import { Card } from '@/ui/surfaces/Card'
import type { DuelDetail } from '../data/duelRecords'
import { duelTimeLeftText } from '../data/duelTexts'
import { DuelReactionBar } from '../review/DuelReactionBar'
import { DuelInfoChip } from './DuelInfoChip'
import { waitingLine } from './turnTexts'

/** Shown while the opponent is to play. */
export function WaitingPanel({ duel, now }: { duel: DuelDetail; now: number }) {
  const { id, me, turnDeadline } = duel
  const { firstName } = duel.opponent
  // Worked out from the `now` that is passed in, not from the clock, so the text moves on only
  // when the parent renders with a new time. An empty result leaves out the whole chip.
  const timeLeft = duelTimeLeftText(turnDeadline, now)
  return (
    <Card pad="lg" className="flex flex-col gap-4">
      <div className="flex items-center gap-3">
        <span className="grid size-11 shrink-0 place-items-center rounded-vm-lg bg-ember-quiet text-ember-text">
          <Icon name="hourglass" size={22} />
        </span>
        <div className="min-w-0 flex-1">
          <h2 className="font-black text-[16px] text-ink">{`منتظر ${firstName}`}</h2>
          <p className="text-pretty text-[12.5px] text-mut leading-5">{waitingLine(duel)}</p>
        </div>
      </div>
      {timeLeft && (
        <div className="flex justify-center">
          <DuelInfoChip icon="hourglass" text={`برای ${firstName} ${timeLeft}`} />
        </div>
      )}
      <DuelReactionBar duelId={id} current={me.reaction} to={firstName} />
    </Card>
  )
}
