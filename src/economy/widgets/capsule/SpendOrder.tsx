import type { ReactNode } from 'react'
import { formatPersianNumber, toPersianDigits } from '@/core/format/persian'
import type { ExpiryText } from '../../expiryTexts'
import type { WalletSummary } from '../../walletSummary'
import { BalanceBar, type BalanceBarPart, barFills } from '../BalanceBar'
import { splitVesselLevels } from '../vesselLevels'
import { RefillLine } from './RefillLine'

interface SpendPart extends BalanceBarPart {
  name: string
  shown: string
  note: ReactNode
}

/** What the balance is made of, in the order in which it is spent. */
export function SpendOrder({ wallet, giftExpiry }: { wallet: WalletSummary; giftExpiry: ExpiryText | null }) {
  const { free, freeCap, reserve, gift } = wallet
  const kept = splitVesselLevels(free, reserve, gift?.total).reserve
  const parts: SpendPart[] = [
    {
      key: 'free',
      name: 'رایگان',
      amount: free,
      shown: `${toPersianDigits(free)}/${toPersianDigits(freeCap)}`,
      note: <RefillLine {...wallet} />,
      fill: 'free',
    },
    {
      key: 'kept',
      name: 'ذخیره',
      amount: kept,
      shown: formatPersianNumber(kept),
      note: 'همیشگی',
      fill: 'reserve',
    },
  ]
  if (gift) {
    parts.unshift({
      key: 'gift',
      name: 'هدیه',
      amount: gift.total,
      shown: formatPersianNumber(gift.total),
      // A near expiry has a row of its own.
      note: giftExpiry?.near ? null : giftExpiry?.text,
      fill: 'gift',
    })
  }
  const current = parts.find(({ amount }) => amount > 0)
  const amounts = parts.map(({ name, amount }) => `${name} ${toPersianDigits(amount)}`).join('، ')

  return (
    <div className="flex flex-col gap-2">
      <p className="text-[11px] text-faint">به ترتیب خرج</p>
      <BalanceBar parts={parts} label={`ترتیب خرج: ${amounts}${current ? `؛ الان ${current.name} خرج می‌شه` : ''}`} />
      <div className="grid auto-cols-fr grid-flow-col gap-2.5">
        {parts.map(({ key, name, shown, note, fill }) => (
          <div key={key} className="min-w-0">
            <p className="flex items-center gap-1.5 text-[11.5px] text-mut">
              <span className="size-2.5 shrink-0 rounded-[3px]" style={barFills[fill]} />
              {name}
            </p>
            <p className="font-black text-[16px] tabular-nums">
              <bdi dir="ltr">{shown}</bdi>
            </p>
            <p className="text-balance text-[11px] text-faint leading-4.5">{note}</p>
          </div>
        ))}
      </div>
    </div>
  )
}
