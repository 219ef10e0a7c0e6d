import { type LoadState, useLoadState } from '@/core/api/useLoadState'
import { splitAtSixty } from '@/core/format/durations'
import { sum } from '@/core/sum'
import { hourMs, minuteMs } from '@/core/time/durations'
import { parseServerTime, type Wallet, type WalletLot } from './economyRecords'
import { useCountdown } from './useCountdown'
import { useWalletQuery } from './walletQuery'

/** The gifts among the reserve that will expire. */
export interface GiftLotSummary {
  total: number
  /** What expires within an hour of the first expiry, and when that is. */
  soonest: { amount: number; at: number }
}

/** Shown values while no wallet is known. */
export const sampleWalletSummary = {
  free: 0,
  freeCap: 30,
  reserve: 0,
  refillStep: 10,
  refillEveryMs: 6 * hourMs,
  nextRefillAt: null as number | null,
  gift: null as GiftLotSummary | null,
  isSample: true,
}

/** The wallet as the balance widgets draw it. Times are of the device's clock. */
export type WalletSummary = typeof sampleWalletSummary & {
  total: number
  available: number
  /** Time left until the next refill, in Latin digits. */
  refillIn: string | null
  /** The free allowance in fifths of its cap. */
  refillSegments: number
  load: LoadState
}

export function useWalletSummary(): WalletSummary {
  const query = useWalletQuery()
  const wallet = query.data
  const balance = wallet ? readWallet(wallet, query.dataUpdatedAt) : sampleWalletSummary
  const { free, freeCap, reserve, nextRefillAt } = balance
  const minutes = useCountdown(free < freeCap ? nextRefillAt : null, minuteMs)
  const total = free + reserve
  return {
    ...balance,
    total,
    available: Math.max(0, total - (wallet?.held ?? 0)),
    refillIn: minutes === null ? null : refillText(minutes),
    refillSegments: Math.round((free / Math.max(1, freeCap)) * 5),
    load: useLoadState(query),
  }
}

export function readWallet(wallet: Wallet, dataTime: number): typeof sampleWalletSummary {
  // Only an answer of this page tells how far the server's clock is from the device's.
  const skew = dataTime > 0 ? parseServerTime(wallet.server_time) - dataTime : 0
  return {
    free: wallet.free,
    freeCap: wallet.free_cap,
    reserve: wallet.reserve,
    refillStep: wallet.refill_step,
    refillEveryMs: wallet.refill_interval_seconds * 1000,
    nextRefillAt: wallet.next_refill_at ? parseServerTime(wallet.next_refill_at) - skew : null,
    gift: summarizeGiftLots(wallet.lots, skew),
    isSample: false,
  }
}

/** Days from two days on, else hours and minutes. */
export function refillText(minutes: number) {
  if (minutes >= 2880) return `${Math.ceil(minutes / 1440)} روز`
  return splitAtSixty(minutes)
}

export function summarizeGiftLots(lots: WalletLot[], skew = 0): GiftLotSummary | null {
  const gifts = lots
    .filter(lot => lot.expires_at && lot.remaining > 0 && lot.source !== 'plan')
    .map(lot => ({ amount: lot.remaining, at: parseServerTime(lot.expires_at!) - skew }))
  if (!gifts.length) return null
  const at = Math.min(...gifts.map(gift => gift.at))
  const velmorOf = (some: typeof gifts) => sum(some.map(({ amount }) => amount))
  return { total: velmorOf(gifts), soonest: { amount: velmorOf(gifts.filter(gift => gift.at - at < hourMs)), at } }
}
