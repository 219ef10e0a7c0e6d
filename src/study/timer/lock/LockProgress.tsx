import { toPersianDigits } from '@/core/format/persian'
import { Badge } from '@/ui/surfaces/Badge'
import { type FocusLockView, timesText } from './useFocusLockView'

/** How near the round is to earning the multiple as a whole. */
export function LockProgress({ view: { share, full, whole, times } }: { view: FocusLockView }) {
  const percent = Math.round(100 * share)
  return (
    <div className="rounded-vm-lg bg-raised p-3.5 inset-ring inset-ring-line">
      <p className="flex items-center gap-2">
        <span className="font-black text-[26px] text-ink leading-none">{toPersianDigits(percent)}٪</span>
        <span className="flex-1 text-[12px] text-mut">از این دور قفل بوده</span>
        <Badge tone={whole ? 'gold' : 'neutral'} className={whole ? undefined : 'bg-ink/8'}>
          {whole ? `کل دور ${timesText(times)}` : `هدف ${toPersianDigits(full)}٪`}
        </Badge>
      </p>
      <div aria-hidden className="relative my-3 h-2.5 rounded-full bg-ink/8">
        <span
          className="absolute inset-y-0 right-0 rounded-full bg-grad-gold transition-[width] duration-500"
          style={{ width: `${100 * share}%` }}
        />
        <span
          className="absolute -inset-y-1 w-0.5 translate-x-1/2 rounded-full bg-gold"
          style={{ right: `${full}%` }}
        />
      </div>
      <p className="text-[12px] text-faint leading-relaxed">
        {whole
          ? 'تا آخر دور قفل بمونه، کل دور با همین حساب می‌شه.'
          : `${toPersianDigits(full - percent)}٪ دیگه قفل بمونه، کل دور ${timesText(times)} می‌شه.`}
      </p>
    </div>
  )
}
