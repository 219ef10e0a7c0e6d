import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { signedAmount } from '../../balanceChange'

export function SignedAmount({ value, size = 14 }: { value: number; size?: number }) {
  return (
    <b
      dir="ltr"
      className={mergeClassNames('shrink-0 font-black', value < 0 ? 'text-mut' : 'text-gold-text')}
      style={{ fontSize: size }}
    >
      {value === 0 ? toPersianDigits(0) : signedAmount(value)}
    </b>
  )
}
