import { toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'

/** What an answer or a quiz has earned. */
export const AfarinPill = ({ amount }: { amount: number }) => (
  <span className="inline-flex shrink-0 items-center gap-1 rounded-full bg-gold-quiet py-0.5 ps-1 pe-2 font-extrabold text-[12.5px] text-gold-text">
    <AfarinCoin size={16} />
    <span dir="ltr">+{toPersianDigits(amount)}</span>
  </span>
)
