/*
 * Presents the student's turn with its facts and the button that starts it. Starting is left to
 * the parent through `onStart`, whereas declining is done here: a mutation sends the request, then
 * the duel data is invalidated, and `onDeclined` runs if the panel is still mounted. The wording
 * comes from `turnTexts`, which also adapts it to an invitation.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { CompetitionBadge } from '@/ui/marks/CompetitionBadge'
import { Badge } from '@/ui/surfaces/Badge'
import { Card } from '@/ui/surfaces/Card'
import { declineDuel } from '../data/duelApi'
import type { DuelDetail } from '../data/duelRecords'
import { duelTimeLeftText } from '../data/duelTexts'
import { invalidateDuels } from '../data/invalidateDuels'
import { DuelInfoChip } from './DuelInfoChip'
import { questionTimeText, turnTexts } from './turnTexts'

interface YourTurnPanelProps {
  duel: DuelDetail
  /** What a win gives. */
  winAfarin: number
  /**
   * The time from which the remaining time is counted. The panel reads no clock of its own.
   */
  now: number
  onStart: () => void
  /** Called once the student has declined the invitation. */
  onDeclined: () => void
}

/** Starts the student's turn. Starting also accepts an invitation, which can be declined here instead. */
export function YourTurnPanel({ duel, winAfarin, now, onStart, onDeclined }: YourTurnPanelProps) {
  const texts = turnTexts(duel)
  // May be empty, and then the chip is left out, just as the win badge is when `winAfarin` is 0.
  const timeLeft = duelTimeLeftText(duel.turnDeadline, now)
  return (
    <Card tone="brand" pad="lg" className="flex flex-col gap-3.5">
      <div className="flex items-center gap-3">
        <CompetitionBadge name="duel" size={44} />
        <div className="min-w-0 flex-1">
          <h2 className="font-black text-[17px] text-ink">{texts.title}</h2>
          <p className="text-pretty text-[12.5px] text-mut leading-5">{texts.line}</p>
        </div>
      </div>
      <div className="flex flex-wrap gap-1.5">
        <DuelInfoChip icon="quiz" text={texts.questions} />
        <DuelInfoChip icon="timer" text={questionTimeText(duel)} />
        {timeLeft && <DuelInfoChip icon="hourglass" text={timeLeft} />}
        {winAfarin > 0 && (
          <Badge tone="gold" className="px-2.5 py-1 text-[11.5px]" icon={<AfarinCoin size={14} />}>
            {`برنده ${toPersianDigits(winAfarin)} آفرین`}
          </Badge>
        )}
      </div>
      <Button isFinal size="lg" block icon={<Icon name="play" size={18} />} onClick={onStart}>
        {texts.start}
      </Button>
      {duel.canDecline && <DeclineButtons duelId={duel.id} onDeclined={onDeclined} />}
    </Card>
  )
}

/**
 * Kept as its own component, so the mutation and its state exist only while the duel can be
 * declined.
 */
function DeclineButtons({ duelId, onDeclined }: { duelId: string; onDeclined: () => void }) {
  const client = useQueryClient()
  const declined = useLatestCallback(onDeclined)
  // Both buttons share this one mutation, so `isPending` disables the pair and a second choice
  // can't be sent while the first is under way. If the request fails, neither success callback
  // runs and the buttons become usable again.
  const { mutate, isPending } = useMutation({
    // `block` separates the two buttons: false turns down this invitation, true also asks for no
    // more from this opponent.
    mutationFn: (block: boolean) => declineDuel(duelId, block),
    networkMode: 'always',
    // Belongs to the mutation itself, so it runs even after the panel is unmounted: the event is
    // tracked and the lists are refreshed either way. It also runs before the callback given to
    // `mutate`. The refresh isn't awaited, so leaving the page doesn't wait for new data.
    onSuccess: (_, block) => {
      trackEvent(block ? 'duel_block' : 'duel_decline')
      void invalidateDuels(client)
    },
  })
  // Unlike the callback above, this one isn't called once the student has left the page, so it doesn't close another.
  const decline = (block: boolean) => mutate(block, { onSuccess: declined })
  return (
    <div className="-my-1 flex flex-wrap justify-center gap-x-2">
      <Button isFinal size="sm" variant="ghost" disabled={isPending} onClick={() => decline(false)}>
        الان نه
      </Button>
      <Button isFinal size="sm" variant="ghost" disabled={isPending} onClick={() => decline(true)}>
        رد کن و دیگه دعوتم نکنه
      </Button>
    </div>
  )
}
