/*
 * Shows how many of the nine questions one side answered correctly, under a label in that side's
 * colour. `min-w-0` and `truncate` belong together: they let a long label shorten instead of
 * widening the tile.
 */
import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { type DuelSide, sideTextColor } from '../shared/sides'

export const DuelCorrectTile = ({ label, value, side }: { label: string; value: number; side: DuelSide }) => (
  <div className="min-w-0 flex-1 rounded-vm-lg bg-ink/4 px-2 py-2.5 text-center">
    <p className={mergeClassNames('truncate font-extrabold text-[12.5px]', sideTextColor[side])}>{label}</p>
    <p className="font-bold text-[12px] text-mut">
      <span className="font-black text-[24px] text-ink leading-8">{toPersianDigits(value)}</span> از ۹
    </p>
    <p className="text-[11px] text-faint">جواب درست</p>
  </div>
)
