import { queryOptions, useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { fetchEconomy } from './economyApi'
import { type EconomyConfig, economyConfigSchema } from './economyRecords'
import { saveToStorage, seedFromStorage } from './seededQuery'

const storageKey = 'velmor-economy:v1'

/** Stands in until the economy's settings are known. */
const economyDefaults: EconomyConfig = {
  free: { cap: 30, step: 10, interval_seconds: 21_600, start_full: true },
  costs: {},
  conversion: { afarin_per_velmor: 10, weekly_cap: 0 },
  invite: { inviter_velmor: 0, invitee_velmor: 0, activation_questions: 0, activation_days: 1 },
  afarin_daily_cap: 0,
  rewards: {},
  ways: [],
  settings: {},
}

export const economyQuery = queryOptions({
  queryKey: ['economy'],
  queryFn: fetchEconomy,
  staleTime: 60_000,
  ...seedFromStorage(storageKey, economyConfigSchema),
})

export function useEconomyConfig(): EconomyConfig & { known: boolean } {
  const { data, dataUpdatedAt } = useQuery(economyQuery)
  useEffect(() => {
    if (data && dataUpdatedAt) saveToStorage(storageKey, data)
  }, [data, dataUpdatedAt])
  return { ...(data ?? economyDefaults), known: data !== undefined }
}

/** When false, costs are shown with "≈ " before them. */
export const isCostExact = ({ settings }: Pick<EconomyConfig, 'settings'>) => settings['velmor.metering'] !== 'metered'

/** The free allowance as texts explain it. */
export function useFreeAllowance() {
  const { free, settings } = useEconomyConfig()
  const gift = settings['velmor.welcome_gift']
  return {
    cap: free.cap,
    step: free.step,
    intervalSeconds: free.interval_seconds,
    welcomeGift: typeof gift === 'number' && Number.isFinite(gift) ? gift : 50,
  }
}

/** What an invited friend earns the one who invited, in velmor. */
export const useInviterReward = () => useEconomyConfig().invite.inviter_velmor
