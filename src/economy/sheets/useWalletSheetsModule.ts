import { latePart } from '@/core/launch/latePart'

// The three contents share most of their parts and open from one another, so they arrive together.
const walletSheetsModule = latePart(async () => {
  const [{ AfarinSheetContent }, { VelmorSheetV2 }, { InviteSheetContent }] = await Promise.all([
    import('./afarin/AfarinSheetContent'),
    import('./velmor/VelmorSheetV2'),
    import('../invite/InviteSheetContent'),
  ])
  return { AfarinSheetContent, VelmorSheetV2, InviteSheetContent }
}, 'idle')

/** Returns the contents of the wallet sheets, or null while they are not loaded. When wanted, they load at once. */
export const useWalletSheetsModule = walletSheetsModule.usePart
