import { type QueryClient, queryOptions, useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { askAgainAfter } from '@/core/api/askAgain'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { adoptAfarinBalance } from './afarinBalance'
import { fetchWallet } from './economyApi'
import { parseServerTime, type Wallet, walletSchema } from './economyRecords'
import { lastRequestTime, saveToStorage, seedFromStorage, stampRequestTime } from './seededQuery'

const storageKey = 'velmor-wallet:v1'

/** How long after a charge the wallet is read again. */
const settleMs = 1600

export const walletQuery = queryOptions({
  queryKey: ['velmor', 'wallet'],
  queryFn: stampRequestTime('wallet', fetchWallet),
  staleTime: 30_000,
  refetchInterval: ({ state }) =>
    walletRefetchDelay(state.data, Date.now() - state.dataUpdatedAt) ?? askAgainAfter(state),
  ...seedFromStorage(storageKey, walletSchema),
})

export function useWalletQuery(enabled = true) {
  const query = useQuery({ ...walletQuery, enabled })
  const { data, dataUpdatedAt } = query
  useEffect(() => {
    if (!data || !dataUpdatedAt) return
    saveToStorage(storageKey, data)
    const sentAt = lastRequestTime('wallet')
    if (sentAt) adoptAfarinBalance(data.afarin, sentAt)
  }, [data, dataUpdatedAt])
  return query
}

export const invalidateWallet = (client: QueryClient) => client.invalidateQueries({ queryKey: walletQuery.queryKey })

/** Caches the wallet that a change returned. A fetch that is still running may be older, so it is cancelled first. */
export async function adoptWallet(client: QueryClient, wallet: Wallet) {
  await client.cancelQueries({ queryKey: walletQuery.queryKey })
  client.setQueryData(walletQuery.queryKey, wallet)
}

/** Returns how long to wait before the wallet is read again for its next free refill, or null if none is due. */
export function walletRefetchDelay(wallet: Wallet | undefined, ageMs: number) {
  if (!wallet?.next_refill_at) return null
  const leftMs = parseServerTime(wallet.next_refill_at) - parseServerTime(wallet.server_time) - ageMs
  return leftMs > 0 ? Math.min(120_000, Math.max(5000, leftMs + 1500)) : 60_000
}

/**
 * Takes a charge from the wallet shown, at once, and has the wallet read again a moment later: the server settles what
 * was charged.
 */
export function deductWalletLocally(client: QueryClient, amount: number) {
  const charge = Math.max(0, Math.floor(amount))
  const { queryKey } = walletQuery
  const cached = client.getQueryState(queryKey)
  if (charge > 0 && cached?.data) {
    // An answer on its way may be from before the charge, and would bring the old balance back.
    client.cancelQueries({ queryKey })
    client.setQueryData(queryKey, spendFrom(cached.data, charge), { updatedAt: cached.dataUpdatedAt })
  }
  setTimeout(notifyLocalChange, charge > 0 ? settleMs : 0, 'wallet')
}

function spendFrom(wallet: Wallet, charge: number): Wallet {
  const free = wallet.free - Math.min(wallet.free, charge)
  const reserve = Math.max(0, wallet.reserve - (charge - (wallet.free - free)))
  const total = free + reserve
  return { ...wallet, free, reserve, total, available: Math.max(0, total - wallet.held) }
}
