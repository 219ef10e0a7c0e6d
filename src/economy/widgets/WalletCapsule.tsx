import { formatPersianNumber } from '@/core/format/persian'
import { minuteMs } from '@/core/time/durations'
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { CountUp } from '@/ui/indicators/CountUp'
import { balanceLevel, lowVelmorAt } from '../balanceLevel'
import { giftExpiryText } from '../expiryTexts'
import { useCountdown } from '../useCountdown'
import type { WalletSummary } from '../walletSummary'
import { GiftExpiryRow } from './capsule/GiftExpiryRow'
import { SpendOrder } from './capsule/SpendOrder'
import css from './capsule/walletCapsule.module.css'
import { VelmorVessel } from './VelmorVessel'
import { splitVesselLevels } from './vesselLevels'
import type { VesselPour } from './vesselPour'

interface WalletCapsuleProps {
  wallet: WalletSummary
  pour?: VesselPour
  /** Opens the tutor, from the row of a gift that expires soon. */
  onAsk?: () => void
  /** Amounts at which the levels of the flask are full. */
  reserveScale?: number
  freeScale?: number
}

/** All about the velmor balance: how much, of what, what is spent first, and what comes or goes when. */
export function WalletCapsule({ wallet, pour, onAsk, reserveScale, freeScale }: WalletCapsuleProps) {
  const { total, free, freeCap, reserve, gift } = wallet
  const levels = splitVesselLevels(free, reserve, gift?.total)
  const minutes = useCountdown(gift?.soonest.at, minuteMs)
  const now = gift && minutes !== null ? gift.soonest.at - minutes * minuteMs : 0
  const giftExpiry = gift && giftExpiryText(gift, now)

  return (
    <section className={css.capsule}>
      <div className="flex items-center justify-between gap-3">
        <div className="min-w-0">
          <p className="flex items-baseline gap-1.5">
            <CountUp value={total} format={formatPersianNumber} className="font-black text-[34px] leading-tight" />
            <span className="text-[12.5px] text-mut">ولمور داری</span>
          </p>
          <CapsuleLevelLine total={total} />
        </div>
        <VelmorVessel
          {...levels}
          freeCap={freeScale ?? reserveScale ?? freeCap}
          reserveScale={reserveScale}
          lowAt={lowVelmorAt}
          width={40}
          pour={pour}
        />
      </div>
      <SpendOrder wallet={wallet} giftExpiry={giftExpiry} />
      {gift && giftExpiry?.near && <GiftExpiryRow gift={gift} now={now} onAsk={onAsk} />}
    </section>
  )
}

const levelLines = {
  low: 'چراغت داره کم‌سو می‌شه',
  out: 'چراغت خاموشه؛ شارژ رایگان تو راهه، یا همین الان روشنش کن',
  lit: null,
}

function CapsuleLevelLine({ total }: { total: number }) {
  const line = levelLines[balanceLevel(total)]
  if (!line) return null
  return (
    <p className="flex items-start gap-1 font-extrabold text-[12px] text-ember-text">
      <VelmorIcon size={15} beside="box" className="mt-0.5" />
      {line}
    </p>
  )
}
