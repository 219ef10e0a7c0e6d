/*
 * Puts the invite contents in a drawer. They come from a module requested through a hook that is
 * told whether the sheet is open, and a skeleton fills in until then.
 */
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useWalletSheetsModule } from '../sheets/useWalletSheetsModule'
import { WalletSheetSkeleton } from '../sheets/WalletSheetSkeleton'

export function InviteSheet({ open, onClose, layer = 120 }: { open: boolean; onClose: () => void; layer?: number }) {
  const contents = useWalletSheetsModule(open)
  return (
    <StudyDrawer open={open} onOpenChange={next => next || onClose()} title="دعوت دوستان" maxHeight="92%" layer={layer}>
      {contents ? <contents.InviteSheetContent /> : <WalletSheetSkeleton />}
    </StudyDrawer>
  )
}
