import { toPersianDigits } from '@/core/format/persian'
import { CountUp } from '@/ui/indicators/CountUp'
import { usePresentPour } from '../../widgets/usePresentPour'
import { VelmorVessel } from '../../widgets/VelmorVessel'
import { vesselLongPourMs } from '../../widgets/vesselPour'

const countSeconds = (0.84 * vesselLongPourMs) / 1000
const countEase = [0.42, 0.05, 0.3, 1] as const
const filledShare = 0.45

interface OccasionGiftAmountProps {
  amount: number
  /** Counts up from zero while the vessel fills. */
  counted: boolean
  caption: string
}

export function OccasionGiftAmount({ amount, counted, caption }: OccasionGiftAmountProps) {
  const pour = usePresentPour(counted)
  const shown = counted && !pour ? 0 : amount

  return (
    <div className="mt-1 flex max-w-full items-center gap-5">
      <div className="min-w-0 text-start">
        <p className="flex items-baseline gap-1.5 font-black text-brand-text">
          <bdi dir="ltr" className="grid text-[42px] tabular-nums leading-13">
            {/* This copy reserves the final width, so that the row doesn't move while the number counts. */}
            <span className="invisible [grid-area:1/1]">+{toPersianDigits(amount)}</span>
            <CountUp value={shown} prefix="+" duration={countSeconds} ease={countEase} className="[grid-area:1/1]" />
          </bdi>
          <span className="text-[16px]">ولمور</span>
        </p>
        <p className="truncate text-[13px] text-mut">{caption}</p>
      </div>
      <VelmorVessel
        width={44}
        single
        reserve={0}
        free={shown}
        freeCap={Math.max(1, amount) / filledShare}
        pour={pour}
      />
    </div>
  )
}
