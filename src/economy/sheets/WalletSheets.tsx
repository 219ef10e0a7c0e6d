import { type ReactNode, useState } from 'react'
import { LateAvatarStudio } from '@/avatar/studio/LateAvatarStudio'
import { StudyDrawer, type StudyDrawerProps } from '@/ui/sheet/StudyDrawer'
import { InviteSheet } from '../invite/InviteSheet'
import type { WalletSheetName } from './appWalletSheet'
import { useWalletSheetsModule } from './useWalletSheetsModule'
import { WalletSheetSkeleton } from './WalletSheetSkeleton'

interface WalletSheetsProps {
  sheet: WalletSheetName | null
  onClose: () => void
  layer?: number
  /** Names the screen that shows the sheets. */
  source?: string
  /** Opens the tutor. */
  onAsk?: () => void
}

/** The sheets behind the two balances. The screen that places them keeps which one is open. */
export function WalletSheets({ sheet, onClose, layer, source, onAsk }: WalletSheetsProps) {
  const contents = useWalletSheetsModule(sheet !== null)
  const [isShopping, setIsShopping] = useState(false)
  const afterClosing = (action?: () => void) =>
    action &&
    (() => {
      onClose()
      action()
    })
  const openShop = () => {
    onClose()
    setIsShopping(true)
  }
  const frame = { layer, onOpenChange: (open: boolean) => open || onClose() }

  return (
    <>
      <WalletFrame {...frame} open={sheet === 'afarin'} title="آفرین" topOffset={38}>
        {onInvite => contents && <contents.AfarinSheetContent onInvite={onInvite} onOpenShop={openShop} />}
      </WalletFrame>
      <WalletFrame {...frame} open={sheet === 'energy'} title="ولمور" topOffset={0} coach="wallet.velmor.sheet">
        {onInvite =>
          contents && <contents.VelmorSheetV2 onInvite={onInvite} onAsk={afterClosing(onAsk)} source={source} />
        }
      </WalletFrame>
      {isShopping && <LateAvatarStudio view="room" tab="widgets" onClose={() => setIsShopping(false)} />}
    </>
  )
}

interface WalletFrameProps extends Omit<StudyDrawerProps, 'children'> {
  /** Returns the content, or null while its code is loading. */
  children: (onInvite: () => void) => ReactNode
}

/** The invite sheet is rendered inside the wallet sheet, so that the wallet sheet recedes behind it. */
function WalletFrame({ children, ...drawer }: WalletFrameProps) {
  const [isInviting, setIsInviting] = useState(false)
  if (isInviting && !drawer.open) setIsInviting(false)
  return (
    <StudyDrawer {...drawer} placeholder={<WalletSheetSkeleton />}>
      {children(() => setIsInviting(true)) ?? <WalletSheetSkeleton />}
      <InviteSheet open={isInviting} onClose={() => setIsInviting(false)} />
    </StudyDrawer>
  )
}
