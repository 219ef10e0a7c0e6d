import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { durationText } from '../../expiryTexts'
import { useCountdown } from '../../useCountdown'
import type { WalletSummary } from '../../walletSummary'

/** When the free allowance grows next, and by how much. */
export function RefillLine({
  free,
  freeCap,
  refillStep,
  refillEveryMs,
  nextRefillAt,
}: Pick<WalletSummary, 'free' | 'freeCap' | 'refillStep' | 'refillEveryMs' | 'nextRefillAt'>) {
  const isFull = free >= freeCap
  const minutes = useCountdown(isFull ? null : nextRefillAt, 60_000)
  if (isFull) {
    return (
      <span className="inline-flex items-center gap-1 text-brand-text">
        <Icon name="check" size={12} strokeWidth={3} />
        پُره
      </span>
    )
  }
  return (
    <>
      <b dir="ltr" className="text-brand-text">
        +{toPersianDigits(refillStep)}
      </b>{' '}
      {minutes === null ? `هر ${durationText(refillEveryMs)}` : `تا ${refillLeft(minutes)} دیگه`}
    </>
  )
}

/** The minute in progress counts as a whole one, and larger units round up. */
function refillLeft(minutes: number) {
  if (minutes >= 2880) return `${toPersianDigits(Math.ceil((minutes + 1) / 1440))} روز`
  if (minutes >= 60) return `${toPersianDigits(Math.ceil((minutes + 1) / 60))} ساعت`
  return `${toPersianDigits(minutes + 1)} دقیقه`
}
