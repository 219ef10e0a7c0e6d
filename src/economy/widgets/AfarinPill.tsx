import { useEffect, useRef } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { vibrate } from '@/ui/device/vibrate'
import { useAfarinBalance } from '../afarinBalance'
import { type Currency, registerPillTarget } from '../balanceChange'
import { BalancePill, type BalancePillHandle } from './pill/BalancePill'
import { pillIconInset } from './pill/pillTone'
import { afarinPillLook } from './pill/WalletPillPair'

/** The afarin balance alone. */
export function AfarinPill({ onClick }: { onClick?: () => void }) {
  const balance = useAfarinBalance()
  const pill = useRef<BalancePillHandle>(null)

  useEffect(() => {
    const covers = (currency: Currency) => currency === 'afarin'
    const target = {
      element: () => pill.current?.wrap() ?? null,
      covers,
      hold: (currency: Currency) => (covers(currency) ? pill.current?.hold() : undefined),
      release: (currency: Currency) => (covers(currency) ? pill.current?.release() : undefined),
      play: async (currency: Currency, change: Parameters<BalancePillHandle['play']>[0]) => {
        const box = pill.current?.wrap()?.getBoundingClientRect()
        if (!covers(currency) || !box) return
        const side = box.left + box.width / 2 < innerWidth / 2 ? 1 : -1
        const space = side === 1 ? innerWidth - box.right : box.left
        await pill.current?.play(change, {
          side,
          room: Math.min(170, space - 16) + pillIconInset,
          isBrief: () => false,
        })
      },
    }
    return registerPillTarget(() => (pill.current ? target : null))
  }, [])

  return (
    <BalancePill
      ref={pill}
      {...afarinPillLook}
      label={`${toPersianDigits(balance)} آفرین`}
      value={balance}
      onClick={onClick}
      onTick={vibrate}
    />
  )
}
