import { type QueryClient, queryOptions, useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { adoptAfarinBalance } from './afarinBalance'
import { fetchAfarin } from './economyApi'
import { afarinSummarySchema } from './economyRecords'
import { lastRequestTime, saveToStorage, seedFromStorage, stampRequestTime } from './seededQuery'

const storageKey = 'velmor-afarin:v1'

export const afarinQuery = queryOptions({
  queryKey: ['afarin'],
  queryFn: stampRequestTime('afarin', fetchAfarin),
  staleTime: 30_000,
  ...seedFromStorage(storageKey, afarinSummarySchema),
})

export function useAfarinQuery(enabled = true) {
  const query = useQuery({ ...afarinQuery, enabled })
  const { data, dataUpdatedAt } = query
  useEffect(() => {
    if (!data || !dataUpdatedAt) return
    saveToStorage(storageKey, data)
    const sentAt = lastRequestTime('afarin')
    if (sentAt) adoptAfarinBalance(data.balance, sentAt)
  }, [data, dataUpdatedAt])
  return query
}

/** Keeps the afarin balance up to date. It is mounted once, by the root screen. */
export function useAfarinSync() {
  useAfarinQuery()
}

export const invalidateAfarin = (client: QueryClient) => client.invalidateQueries({ queryKey: afarinQuery.queryKey })
