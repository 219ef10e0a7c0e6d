import { type Ref, useImperativeHandle, useRef } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { PillTarget } from '../../balanceChange'
import type { WalletSheetName } from '../../sheets/appWalletSheet'
import type { WalletSummary } from '../../walletSummary'
import { VelmorVessel } from '../VelmorVessel'
import { splitVesselLevels } from '../vesselLevels'
import { BalancePill, type BalancePillHandle, type PendingState } from './BalancePill'
import { createPairTarget } from './pairTarget'
import { SpillGlow } from './SpillGlow'

interface WalletPillPairProps {
  velmor: WalletSummary
  afarinBalance: number
  pending?: { velmor?: PendingState; afarin?: PendingState }
  onOpen?: (sheet: WalletSheetName) => void
  floating?: boolean
  onTick: (durationMs: number) => void
  ref?: Ref<PillTarget>
}

/** Both balances in a row, with room between them for what a change has to say. */
export function WalletPillPair({
  velmor,
  afarinBalance,
  pending,
  onOpen,
  floating = false,
  onTick,
  ref,
}: WalletPillPairProps) {
  const row = useRef<HTMLDivElement>(null)
  const velmorPill = useRef<BalancePillHandle>(null)
  const afarinPill = useRef<BalancePillHandle>(null)
  useImperativeHandle(
    ref,
    () =>
      createPairTarget({
        row: () => row.current,
        pill: currency => (currency === 'velmor' ? velmorPill : afarinPill).current,
        floating,
      }),
    [floating],
  )

  const { free, reserve } = splitVesselLevels(velmor.free, velmor.reserve, velmor.gift?.total)
  return (
    <div
      ref={row}
      hidden={floating}
      className={mergeClassNames(
        'pointer-events-none -mx-3 flex items-center justify-between gap-3 px-3 py-6.5',
        !floating && '-my-4 overflow-clip',
      )}
    >
      <BalancePill
        ref={velmorPill}
        tone="brand"
        unit="ولمور"
        label={pending?.velmor ? 'ولمور' : `${toPersianDigits(velmor.total)} ولمور`}
        icon={
          <SpillGlow tone="brand" margin="-16px -2px -6px 0">
            <VelmorVessel free={free} freeCap={velmor.freeCap} reserve={reserve} width={36} />
          </SpillGlow>
        }
        value={velmor.total}
        pending={pending?.velmor}
        onClick={onOpen && (() => onOpen('energy'))}
        floating={floating}
        onTick={onTick}
        // A tour asks for a tap here, so it passes over a pill that opens nothing.
        anchor={floating || !onOpen ? undefined : 'wallet.velmor'}
      />
      <BalancePill
        ref={afarinPill}
        {...afarinPillLook}
        label={pending?.afarin ? 'آفرین' : `${toPersianDigits(afarinBalance)} آفرین`}
        value={afarinBalance}
        pending={pending?.afarin}
        onClick={onOpen && (() => onOpen('afarin'))}
        floating={floating}
        onTick={onTick}
      />
    </div>
  )
}

export const afarinPillLook = {
  tone: 'gold',
  unit: 'آفرین',
  icon: (
    <SpillGlow tone="gold" margin="-2px 0 -2px -2px">
      <AfarinCoin size={48} />
    </SpillGlow>
  ),
} as const
