import { toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface AfarinAmountBadgeProps {
  amount: number
  /** Fades a prize that isn't earned yet. */
  dim?: boolean
  size?: 'sm' | 'md'
  /** True over a picture, where the light tint wouldn't be readable. */
  onImage?: boolean
  /** True for what something costs. Otherwise a plus says that the student gets it. */
  price?: boolean
}

export function AfarinAmountBadge({ amount, dim, size = 'md', onImage, price }: AfarinAmountBadgeProps) {
  if (amount <= 0) return null
  const isSmall = size === 'sm'
  return (
    <span
      dir="ltr"
      className={mergeClassNames(
        'inline-flex shrink-0 items-center gap-0.5 rounded-full ps-0.5 pe-1.5 font-bold tabular-nums',
        isSmall ? 'h-5 text-[10.5px]' : 'h-6 text-[12px]',
        onImage ? 'bg-[#10151C]/72 text-[#FFC24D]' : 'bg-gold-quiet text-gold-text ring-1 ring-gold/40',
        dim && 'opacity-55',
      )}
    >
      <AfarinCoin size={isSmall ? 16 : 20} />
      {price ? '' : '+'}
      {toPersianDigits(amount)}
    </span>
  )
}
