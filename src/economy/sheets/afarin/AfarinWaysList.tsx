import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { signedAmount } from '../../balanceChange'
import type { AfarinWay } from '../../economyRecords'
import { AfarinRuleIcon } from '../../widgets/AfarinRuleIcon'
import { afarinWayLabels, groupAfarinWays, streakTargets } from './afarinWays'

interface AfarinWaysListProps {
  ways: AfarinWay[]
  /** The days of the current streak. */
  streak: number
  /** Opens the invite sheet. Without it, the way is only listed. */
  onInvite?: () => void
  /** Leaves out the card, for a screen that has its own. */
  bare?: boolean
}

export function AfarinWaysList({ ways, streak, onInvite, bare = false }: AfarinWaysListProps) {
  return (
    <ul
      className={mergeClassNames(
        'divide-y divide-line',
        !bare && 'rounded-vm-xl bg-raised px-3.5 inset-ring inset-ring-line-strong',
      )}
    >
      {groupAfarinWays(ways).map(group => (
        <li key={group.id} className="flex gap-3 py-3">
          <AfarinRuleIcon rule={group.rule} kind={group.kind} size={34} />
          <div className="min-w-0 flex-1">
            <p className="font-extrabold text-[13.5px] text-ink">{group.title}</p>
            <div className="mt-1.5 flex flex-wrap gap-1.5">
              {group.ways.map(way => (
                <AfarinWayChip key={way.rule} way={way} streak={streak} onInvite={onInvite} />
              ))}
            </div>
          </div>
        </li>
      ))}
    </ul>
  )
}

function AfarinWayChip({ way, streak, onInvite }: { way: AfarinWay; streak: number; onInvite?: () => void }) {
  const target = streakTargets[way.rule]
  const isVelmor = way.currency === 'velmor'
  const look = mergeClassNames(
    'inline-flex min-h-7 items-center gap-1 rounded-full bg-field px-2.5 text-[11.5px] text-ink inset-ring inset-ring-line',
    way.done && 'opacity-55',
  )
  const content = (
    <>
      {way.done && <Icon name="check" size={12} strokeWidth={3} label="انجام شده" />}
      {afarinWayLabels[way.rule] ?? way.title}
      {target && !way.done && streak > 0 && (
        <span className="text-faint">{toPersianDigits(`• ${Math.min(streak, target)} از ${target}`)}</span>
      )}
      <b className={isVelmor ? 'text-brand-text' : 'text-gold-text'}>
        <bdi dir="ltr">{signedAmount(way.amount)}</bdi>
        {isVelmor && ' ولمور'}
      </b>
    </>
  )
  if (way.rule !== 'invite' || !onInvite) return <span className={look}>{content}</span>
  return (
    <button
      type="button"
      onClick={onInvite}
      className={mergeClassNames(look, 'press-96 relative after:absolute after:-inset-2')}
    >
      {content}
      <Icon name="fwd" size={11} strokeWidth={2.8} className="text-faint" />
    </button>
  )
}
