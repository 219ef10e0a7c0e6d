import { useEffect, useRef } from 'react'
import { vibrate } from '@/ui/device/vibrate'
import { useAfarinBalanceKnown } from '../afarinBalance'
import { type PillTarget, registerPillTarget } from '../balanceChange'
import type { WalletSheetName } from '../sheets/appWalletSheet'
import { useWalletSummary } from '../walletSummary'
import { WalletPillPair } from './pill/WalletPillPair'

/** Both balances, for the header of a page. */
export function HeaderWalletPills({
  afarinBalance,
  onOpen,
}: {
  afarinBalance: number
  onOpen: (sheet: WalletSheetName) => void
}) {
  const velmor = useWalletSummary()
  const isAfarinKnown = useAfarinBalanceKnown()
  const pair = useRef<PillTarget>(null)
  useEffect(() => registerPillTarget(() => pair.current), [])

  const state = velmor.load === 'ready' ? undefined : velmor.load
  // A wallet that has just come tells the afarin balance a moment later.
  const afarinState = isAfarinKnown ? undefined : (state ?? 'loading')
  return (
    <WalletPillPair
      ref={pair}
      velmor={velmor}
      afarinBalance={afarinBalance}
      pending={{ velmor: state, afarin: afarinState }}
      onOpen={onOpen}
      onTick={vibrate}
    />
  )
}
