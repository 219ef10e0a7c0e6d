/*
 * Connects the wallet sheets to their store and lets them bring up the tutor.
 */
import { selectAiOpen, useNavStack } from '@/core/nav/navStack'
import { closeWalletSheet, useAppWalletSheet } from '@/economy/sheets/appWalletSheet'
import { WalletSheets } from '@/economy/sheets/WalletSheets'

function showTutor() {
  // The state is read at the moment of the call, and a tutor that is already open is left alone.
  const nav = useNavStack.getState()
  if (!selectAiOpen(nav)) nav.openAi(null)
}

/** The wallet sheets that `openWalletSheet` opens. */
export function AppWalletSheets({ layer }: { layer: number }) {
  const sheet = useAppWalletSheet()
  return <WalletSheets sheet={sheet} onClose={closeWalletSheet} onAsk={showTutor} layer={layer} source="zerivu" />
}
