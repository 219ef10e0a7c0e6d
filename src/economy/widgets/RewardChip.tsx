import { toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { mergeClassNames } from '@/ui/mergeClassNames'

/** Afarin that were earned, or that can be. */
export function RewardChip({ amount, faded = false }: { amount: number; faded?: boolean }) {
  return (
    <span
      className={mergeClassNames(
        'inline-flex shrink-0 items-center gap-1 rounded-full bg-gold-quiet py-0.5 ps-1 pe-2 font-extrabold text-[12.5px] text-gold-text',
        faded && 'opacity-85',
      )}
    >
      <AfarinCoin size={16} />
      <span dir="ltr">+{toPersianDigits(amount)}</span>
    </span>
  )
}
