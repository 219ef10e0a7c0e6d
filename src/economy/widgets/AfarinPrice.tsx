import { toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { mergeClassNames } from '@/ui/mergeClassNames'

/** A price in afarin; dim when the balance is short of it. */
export function AfarinPrice({ price, dim = false }: { price: number; dim?: boolean }) {
  return (
    <span
      className={mergeClassNames('inline-flex items-center gap-1 text-gold-text tabular-nums', dim && 'opacity-60')}
    >
      <AfarinCoin size={14} />
      {toPersianDigits(price)}
    </span>
  )
}
