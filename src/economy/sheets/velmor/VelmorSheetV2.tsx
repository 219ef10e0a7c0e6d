import { useEffect, useState } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { useSheetSettled } from '@/ui/sheet/sheetSettled'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { useWalletSummary } from '../../walletSummary'
import type { VesselPour } from '../../widgets/vesselPour'
import { WalletCapsule } from '../../widgets/WalletCapsule'
import { FreeVelmorSection } from './FreeVelmorSection'

interface VelmorSheetProps {
  onInvite: () => void
  onAsk?: () => void
  source?: string
}

export function VelmorSheetV2({ onInvite, onAsk, source = 'app' }: VelmorSheetProps) {
  const wallet = useWalletSummary()
  const isSettled = useSheetSettled()
  const [pour, setPour] = useState<VesselPour>()
  if (isSettled && !pour) setPour({ kind: 'refill', id: 1 })

  // A closed sheet stops its effects, so this runs at every opening.
  useEffect(() => trackEvent('wallet_velmor_sheet'), [source])

  return (
    <ScrollColumn className="mt-(--study-safe-area-top) gap-5 px-4.5">
      {/* An unknown balance must not look like an empty one. */}
      {wallet.isSample ? (
        <Skeleton rounded="lg" className="h-54 shrink-0" />
      ) : (
        <WalletCapsule wallet={wallet} pour={pour} onAsk={onAsk} />
      )}
      <FreeVelmorSection onInvite={onInvite} />
      <p className="flex items-center justify-center gap-1.5 text-[11.5px] text-mut">
        <VelmorIcon size={15} beside="box" />
        ولمور فقط خرج dazo می‌شه؛ کتاب و تایمر همیشه رایگانه
      </p>
    </ScrollColumn>
  )
}
