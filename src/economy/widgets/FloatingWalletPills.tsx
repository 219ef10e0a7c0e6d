import { useEffect, useRef } from 'react'
import { vibrate } from '@/ui/device/vibrate'
import { useAfarinBalance } from '../afarinBalance'
import { type PillTarget, setFloatingPillTarget } from '../balanceChange'
import type { WalletSheetName } from '../sheets/appWalletSheet'
import { useWalletSummary } from '../walletSummary'
import { WalletPillPair } from './pill/WalletPillPair'

/**
 * Comes in over the top of the app when a balance changes and no page shows it. It is mounted once, by the root screen.
 */
export function FloatingWalletPills({ onOpen }: { onOpen?: (sheet: WalletSheetName) => void }) {
  const velmor = useWalletSummary()
  const afarinBalance = useAfarinBalance()
  const pair = useRef<PillTarget>(null)
  useEffect(() => setFloatingPillTarget(() => pair.current), [])

  return (
    <div className="pointer-events-none absolute inset-x-0 top-0 z-400 overflow-x-clip px-4.5 pt-(--study-safe-area-top,0px)">
      <WalletPillPair
        ref={pair}
        velmor={velmor}
        afarinBalance={afarinBalance}
        onOpen={onOpen}
        onTick={vibrate}
        floating
      />
    </div>
  )
}
