import { AvatarPortrait } from '@/avatar/scene/AvatarPortrait'
import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { DuelSummary } from '../data/duelRecords'
import { duelPlaceLabel } from '../data/duelTexts'
import { openDuelPage } from '../data/openDuels'
import { duelRowStatus } from './duelRowStatus'

interface DuelListSectionProps {
  title: string
  duels: readonly DuelSummary[]
  now: number
}

export function DuelListSection({ title, duels, now }: DuelListSectionProps) {
  if (duels.length === 0) return null
  return (
    <section className="flex flex-col gap-2">
      <h2 className="px-1 font-black text-[14px] text-ink">{`${title} (${toPersianDigits(duels.length)})`}</h2>
      {duels.map(duel => (
        <DuelRow key={duel.id} duel={duel} now={now} />
      ))}
    </section>
  )
}

function DuelRow({ duel, now }: { duel: DuelSummary; now: number }) {
  const { id, status, myTurn, me, opponent } = duel
  const isWaiting = status === 'active' && myTurn
  return (
    <button
      type="button"
      onClick={() => openDuelPage(id)}
      className={mergeClassNames(
        'press-98 flex w-full items-center gap-3 rounded-vm-lg bg-surf px-3 py-2.5 text-start shadow-vm-card',
        isWaiting && 'inset-ring-[1.5px] inset-ring-brand-mark',
      )}
    >
      <AvatarPortrait config={opponent.avatar} size={44} animated={false} className="rounded-full" />
      <span className="min-w-0 flex-1">
        <span className="block truncate font-extrabold text-[14px] text-ink">{opponent.firstName}</span>
        <span className="block truncate text-[11.5px] text-faint">{duelPlaceLabel(duel)}</span>
        <span
          className={mergeClassNames(
            'block truncate text-[12px]',
            isWaiting ? 'font-extrabold text-brand-text' : 'text-mut',
          )}
        >
          {duelRowStatus(duel, now)}
        </span>
      </span>
      <span className="flex shrink-0 items-baseline gap-1 font-black text-[17px] text-ink">
        {toPersianDigits(me.score)}
        <span className="text-faint">–</span>
        {toPersianDigits(opponent.score)}
      </span>
    </button>
  )
}
