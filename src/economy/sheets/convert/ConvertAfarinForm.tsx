import { useState } from 'react'
import { describeError } from '@/core/api/apiError'
import { clamp } from '@/core/clamp'
import { formatPersianNumber, toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { Button } from '@/ui/controls/Button'
import { Slider } from '@/ui/controls/Slider'
import { Icon } from '@/ui/icons/Icon'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { showToast } from '@/ui/toast/toast'
import { alreadyCounted, announceBalanceChange, signedAmount } from '../../balanceChange'
import { lowVelmorAt } from '../../balanceLevel'
import { isOutcomeUnknown } from '../../economyApi'
import { useWalletSummary } from '../../walletSummary'
import { VelmorVessel } from '../../widgets/VelmorVessel'
import { splitVesselLevels } from '../../widgets/vesselLevels'
import { ConvertTile } from './ConvertTile'
import { conversionRequestId, useConvertAfarin } from './useConvertAfarin'
import { useSliderPour } from './useSliderPour'

export interface ConvertOffer {
  afarin: number
  /** Afarin per velmor. */
  rate: number
  /** The most velmor that can be taken now. */
  max: number
  /** Velmor left of this week's share. */
  weekLeft: number
}

export function ConvertAfarinForm({ onDone, ...offer }: ConvertOffer & { onDone: () => void }) {
  const current = { ...offer, wallet: useWalletSummary() }
  // The form keeps the figures with which a conversion was sent. Balances that already include it would otherwise
  // change the amount under the student's finger, and a second tap after a lost answer would convert again.
  const [sentWith, setSentWith] = useState<typeof current | null>(null)
  const figures = sentWith ?? current
  const { afarin, rate, max, weekLeft, wallet } = figures

  const [position, setPosition] = useState(max)
  const { level, pour, pourTo } = useSliderPour(max)
  const conversion = useConvertAfarin()
  const velmor = clamp(position, 1, max)
  const spent = velmor * rate

  function choose(value: number) {
    if (conversion.isPending || value === velmor) return
    setSentWith(null)
    setPosition(value)
    pourTo(value)
  }

  function convert() {
    setSentWith(figures)
    conversion.mutateAsync({ velmor, requestId: conversionRequestId(velmor, weekLeft) }).then(
      () => {
        announceBalanceChange({ currency: 'afarin', delta: -spent, reason: 'تبدیل', at: alreadyCounted })
        announceBalanceChange({ currency: 'velmor', delta: velmor, reason: 'از آفرین', at: alreadyCounted })
        onDone()
      },
      error => {
        if (!isOutcomeUnknown(error)) setSentWith(null)
        showToast.error(describeError(error, 'تبدیل نشد'))
      },
    )
  }

  return (
    <ScrollColumn>
      <header>
        <p className="font-black text-[18px] text-ink">چقدر تبدیل کنم؟</p>
        <p className="text-[12.5px] text-mut">اسلایدر رو بکش؛ آفرین‌هات کم می‌شه و کپسولت پر</p>
      </header>
      <div className="grid grid-cols-[1fr_auto_1fr] gap-2">
        <ConvertTile
          tone="gold"
          art={<AfarinCoin size={56} />}
          label="آفرین‌هات"
          value={Math.max(0, afarin - spent)}
          change={signedAmount(-spent)}
          from={afarin}
        />
        <div className="flex flex-col items-center justify-center gap-1.5 font-bold text-[11px] text-mut">
          <span className="grid size-8 place-items-center rounded-full bg-raised inset-ring inset-ring-line-strong">
            <Icon name="fwd" size={15} strokeWidth={2.4} />
          </span>
          {toPersianDigits(rate)} به ۱
        </div>
        <ConvertTile
          tone="brand"
          art={
            <VelmorVessel
              {...splitVesselLevels(wallet.free + level, wallet.reserve, wallet.gift?.total)}
              freeCap={wallet.freeCap}
              lowAt={lowVelmorAt}
              width={44}
              pour={pour}
            />
          }
          label="ولمور"
          value={wallet.total + velmor}
          change={signedAmount(velmor)}
          from={wallet.total}
        />
      </div>
      <div>
        <Slider
          tone="gold"
          min={1}
          max={max}
          value={velmor}
          onChange={choose}
          label="چند ولمور"
          valueText={`${toPersianDigits(velmor)} ولمور، ${formatPersianNumber(spent)} آفرین`}
        />
        <div className="flex items-center justify-between text-[12px]">
          <span className="text-mut">۱ ولمور</span>
          <button type="button" onClick={() => choose(max)} className="-m-2 p-2 font-extrabold text-gold-text">
            همه: {toPersianDigits(max)} ولمور
          </button>
        </div>
      </div>
      <p className="text-center text-[12px] text-mut">
        {toPersianDigits(`هر ${rate} آفرین یه ولمور • این هفته تا ${weekLeft} ولمور دیگه می‌تونی بگیری`)}
      </p>
      <Button
        variant="gold"
        size="lg"
        block
        loading={conversion.isPending}
        disabled={conversion.isSuccess}
        aria-label={`${toPersianDigits(velmor)} ولمور بگیر`}
        onClick={convert}
      >
        {conversion.isPending ? null : `${toPersianDigits(velmor)} ولمور بگیر`}
      </Button>
    </ScrollColumn>
  )
}
