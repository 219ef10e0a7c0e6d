/*
 * Shows the ranking of today's challenge, or an invitation to be the first when there is nobody to
 * list. The view picks the places to show, works out the prize of each with `challengePrize`,
 * which needs the whole board, and hands it to a row that only displays it. The rules under the
 * list depend on `hidden`, as the prizes do.
 */
import { AvatarPortrait } from '@/avatar/scene/AvatarPortrait'
import { minutesSecondsText } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { ChallengeBoard } from '../data/challenge'
import { personName } from '../data/roomPeople'
import { AfarinAmountBadge } from '../shared/AfarinAmountBadge'
import { challengePrize, challengeRulesText } from './challengeTexts'

interface ChallengeBoardViewProps {
  board: ChallengeBoard
  /** How many of the first places are shown. The student's own place always is. */
  rows: number
  /** True when the student isn't shown to the others. */
  hidden: boolean
}

/** Who did best in today's challenge so far. */
export function ChallengeBoardView({ board, rows, hidden }: ChallengeBoardViewProps) {
  const { items, total } = board
  // `place` counts from 0 in the order of `items`, which the filter keeps. With `rows` at 3 and
  // the student at index 7, the indexes 0, 1, 2 and 7 are shown, so four rows. A student among the
  // first three isn't listed twice. The header still counts `total`, not the rows shown.
  const shown = items.filter(({ is_self }, place) => place < rows || is_self)
  if (shown.length === 0) {
    return <p className="py-1 text-center text-[12.5px] text-mut">هنوز کسی جواب نداده؛ اولی باش.</p>
  }
  return (
    <section aria-label="جدول چالش امروز" className="flex flex-col gap-2">
      <header className="flex items-center gap-1.5">
        <Icon name="crown" size={16} strokeWidth={2.2} className="text-gold-text" />
        <h3 className="min-w-0 flex-1 truncate font-extrabold text-[13.5px] text-ink">جدول چالش امروز</h3>
        <span className="text-[12px] text-mut">{toPersianDigits(`${total} نفر`)}</span>
      </header>
      <ol className="flex flex-col gap-1">
        {shown.map(item => (
          <ChallengeBoardRow key={item.presence_id} item={item} prize={challengePrize(board, item, hidden)} />
        ))}
      </ol>
      <p className="text-pretty text-[11.5px] text-mut leading-5.5">{challengeRulesText(board, hidden)}</p>
    </section>
  )
}

function ChallengeBoardRow({ item, prize }: { item: ChallengeBoard['items'][number]; prize: number }) {
  // The number shown is the record's own `rank`, not the position in the list, because the
  // student's row may follow a gap. Ranks up to 3 are gold, and `is_self` highlights the student's
  // row.
  const { rank, avatar, correct, seconds, is_self } = item
  return (
    <li
      className={mergeClassNames(
        'flex h-11 items-center gap-2 rounded-vm-md px-2',
        is_self && 'bg-brand/9 inset-ring inset-ring-brand-text/45',
      )}
    >
      <span
        className={mergeClassNames(
          'w-5 shrink-0 text-center font-black text-[13px] tabular-nums',
          rank <= 3 ? 'text-gold-text' : 'text-faint',
        )}
      >
        {toPersianDigits(rank)}
      </span>
      <AvatarPortrait config={avatar} size={28} animated={false} className="rounded-full" />
      <span className="min-w-0 flex-1 truncate font-bold text-[13px] text-ink">{personName(item)}</span>
      <AfarinAmountBadge amount={prize} size="sm" />
      <span className="shrink-0 text-[12px] text-mut">
        <b className="font-extrabold text-ink">{toPersianDigits(correct)}</b> درست
      </span>
      <bdi dir="ltr" className="w-10 shrink-0 text-end font-bold text-[12.5px] text-mut tabular-nums">
        {minutesSecondsText(seconds)}
      </bdi>
    </li>
  )
}
