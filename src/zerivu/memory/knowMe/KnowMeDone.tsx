import { toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { useLowEffects, useReducedMotion } from '@/ui/env/signals'
import { Icon } from '@/ui/icons/Icon'
import { m } from '@/ui/motion/m'
import { popIn } from '@/ui/motion/presets'
import { ChoiceChip } from '../choices/ChoiceChip'

interface KnowMeDoneProps {
  /** What changes with the answer. */
  line: string | null
  /** The afarin of this card, and of all cards so far. */
  gift: number
  total: number
  /** Null after the last card. */
  next: { at: number; of: number } | null
  onNext: () => void
  onClose: () => void
}

export function KnowMeDone({ line, gift, total, next, onNext, onClose }: KnowMeDoneProps) {
  const reduced = useReducedMotion()
  const isCalm = useLowEffects() || reduced
  return (
    <div className="flex flex-col items-start gap-3">
      <div role="status" className="flex items-center gap-3 pe-8">
        <m.span
          variants={popIn}
          initial={isCalm ? false : 'hidden'}
          animate="show"
          className="grid size-10 shrink-0 place-items-center rounded-full bg-brand-quiet text-brand-text"
        >
          <Icon name="check" size={18} strokeWidth={3} />
        </m.span>
        <span className="min-w-0">
          <span className="block font-black text-[15px] text-ink">یادم موند</span>
          <span className="block text-[12.5px] text-mut leading-5">{line ?? 'از جواب بعدیم فرقش رو می‌بینی.'}</span>
        </span>
      </div>
      {gift > 0 && (
        <span className="inline-flex h-7 items-center gap-1 rounded-full bg-gold-quiet px-2.5 font-extrabold text-[12px] text-gold-text">
          <AfarinCoin size={18} />
          {toPersianDigits(gift)} آفرین گرفتی
        </span>
      )}
      {next ? (
        <ChoiceChip onClick={onNext}>
          {toPersianDigits(`سؤال بعدی • ${next.at} از ${next.of}`)}
          <Icon name="fwd" size={14} strokeWidth={2.4} />
        </ChoiceChip>
      ) : (
        <>
          <p className="text-[12.5px] text-faint leading-5">
            {total > gift && `امروز ${toPersianDigits(total)} آفرین گرفتی. `}
            بقیهٔ سؤال‌ها رو یه روز دیگه ازت می‌پرسم.
          </p>
          <ChoiceChip onClick={onClose}>باشه</ChoiceChip>
        </>
      )}
    </div>
  )
}
