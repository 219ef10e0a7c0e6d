/*
 * Draws a button that sums up the student's ice: how much of the month's is left, the day it fills
 * up again and a sentence on what ice did. All of it comes from one FreezeInfo, and a press does
 * no more than call onOpen. The sentence is chosen by iceLine, a plain function that can be tested
 * without rendering.
 */
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { formatDayAndMonth } from '../../data/days/calendar'
import type { FreezeInfo } from '../streak/useStreakWeek'
import { IceTokenRow } from './IceToken'

/** How much ice is left, when there is new ice, and what ice did lately. */
export function IceCard({ freeze, onOpen }: { freeze: FreezeInfo; onOpen: () => void }) {
  const { left, perMonth, renews } = freeze
  return (
    <button
      type="button"
      onClick={onOpen}
      className="press-99 flex w-full flex-col gap-2.5 rounded-vm-lg bg-sunk px-3 py-2.5 text-start inset-ring inset-ring-line"
    >
      <span className="flex w-full items-center gap-2">
        <span className="shrink-0 font-extrabold text-[12.5px] text-ink">یخ شعله</span>
        <span className="min-w-0 flex-1 truncate text-[11px] text-faint">
          از {formatDayAndMonth(renews)} دوباره پر می‌شه
        </span>
        <span
          className={mergeClassNames(
            'flex h-6 shrink-0 items-center gap-1 rounded-full ps-2.5 pe-1.5 font-extrabold text-[11px]',
            left ? 'bg-info-quiet text-info' : 'bg-raised text-faint',
          )}
        >
          <span className="label-middle">
            {toPersianDigits(left)} از {toPersianDigits(perMonth)}
          </span>
          <Icon name="chev" size={12} strokeWidth={2.6} className="rotate-90" />
        </span>
      </span>
      <span className="flex items-center gap-3">
        <IceTokenRow left={left} perMonth={perMonth} />
        <span className="min-w-0 text-[11.5px] text-mut leading-relaxed">{iceLine(freeze)}</span>
      </span>
    </button>
  )
}

/**
 * The status is looked at before the amount, so a frozen or saved flame gets its own line even
 * with no ice left. Another status falls through to the last line: 'done' with 3 left says that
 * ice will step in by itself, and with 0 that a missed day puts out the flame.
 */
export function iceLine({ status, left, frozenDays }: FreezeInfo) {
  if (status === 'frozen') {
    // Only a count above 1 is spelled out, so 2 gives «۲ روز». A count of 1, or a lower one, gives
    // the line about yesterday.
    return frozenDays > 1
      ? `${toPersianDigits(frozenDays)} روز نخوندی، یخ شعله‌ت رو روشن نگه داشت`
      : 'دیروز نخوندی، یخ شعله‌ت رو روشن نگه داشت'
  }
  if (status === 'saved') return 'یخ نذاشت شعله‌ت خاموش شه'
  return left ? 'روزی که نخونی، خودش شعله رو روشن نگه می‌داره' : 'یخ این ماه تموم شد؛ یه روز نخونی، شعله خاموش می‌شه'
}
