import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { alreadyCounted, announceBalanceChange } from '../balanceChange'
import { usePatchOccasionClaimed } from './occasionQueries'
import { clearOccasionSource } from './occasionSource'

/** Returns what has to follow every successful claim, wherever it was made. */
export function useSettleClaim() {
  const patchClaimed = usePatchOccasionClaimed()
  return async (amount: number) => {
    clearOccasionSource()
    notifyLocalChange('wallet')
    await patchClaimed(amount)
  }
}

/** Plays the gift on the balance pills. The wallet was read again after the claim, so they must not add it twice. */
export function announceGift(amount: number, reason: string) {
  announceBalanceChange({ currency: 'velmor', delta: amount, reason, at: alreadyCounted })
}
