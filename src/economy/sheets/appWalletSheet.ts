import { create } from 'zustand'

/** The sheet behind a pill: `energy` is that of the velmor balance. */
export type WalletSheetName = 'energy' | 'afarin'

/** The wallet sheet that the root screen shows above whatever is open. */
export const useAppWalletSheet = create<WalletSheetName | null>(() => null)

/** Opens a wallet sheet from a place that has no `WalletSheets` of its own, such as the tutor or a handout's sheet. */
export const openWalletSheet = (name: WalletSheetName) => useAppWalletSheet.setState(name, true)

export const closeWalletSheet = () => useAppWalletSheet.setState(null, true)
