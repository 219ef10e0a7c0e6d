import { isCostExact, useEconomyConfig } from '@/economy/economyConfig'
import { useWalletQuery } from '@/economy/walletQuery'
import { tutorDefaultCosts } from '../../chat/tutorTables'

/** What the tutor charges, and what the student can spend. The wallet is asked for only while the tutor is open. */
export function useTutorPrices(open: boolean) {
  const wallet = useWalletQuery(open).data
  return {
    costs: wallet?.quotes ?? tutorDefaultCosts,
    available: wallet?.available ?? 0,
    isExact: isCostExact(useEconomyConfig()),
  }
}
