import { toPersianDigits } from '@/core/format/persian'
import { Button } from '@/ui/controls/Button'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import type { PendingOccasionGift } from '../pendingGift'
import { OccasionScene } from '../scene/OccasionScene'
import { occasionBackground, occasionTheme } from '../scene/occasionThemes'

export interface ClaimedGift {
  gift: PendingOccasionGift
  /** What the account has received. It differs from the guest's draw if the account had opened the gift before. */
  amount: number
  fresh: boolean
}

export function OccasionGiftResult({ result, onDone }: { result: ClaimedGift; onDone: () => void }) {
  const { gift, fresh } = result
  const theme = occasionTheme(gift.theme)
  const amount = toPersianDigits(result.amount)
  return (
    <ScrollColumn className="gap-4 px-4.5 text-center">
      <div
        className="relative flex h-47.5 items-end justify-center overflow-clip rounded-vm-xl"
        style={{ background: occasionBackground(theme, 'card') }}
      >
        {theme.Decor && <theme.Decor />}
        <OccasionScene theme={theme} size={150} open />
        <p className="absolute top-3 rounded-full bg-grad-brand px-3.5 font-black text-[20px] text-on-brand leading-9 shadow-vm-brand">
          <span className="label-middle">
            <bdi dir="ltr">+{amount}</bdi> ولمور
          </span>
        </p>
      </div>
      <div>
        <h2 className="font-black text-[20px] text-ink">
          {gift.giftLabel} {fresh ? 'رسید!' : 'رو قبلاً گرفته بودی'}
        </h2>
        <p className="mt-1 text-balance text-[13.5px] text-mut leading-7">
          {fresh
            ? `همون ${amount} ولموری که قبل از ورود گرفتی، الان تو کپسول ولموره.`
            : `این حساب قبلاً ${amount} ولمور از این هدیه گرفته؛ هر نفر یک بار.`}
        </p>
      </div>
      <Button size="xl" block onClick={onDone}>
        {fresh ? 'دمت گرم' : 'باشه'}
      </Button>
    </ScrollColumn>
  )
}
