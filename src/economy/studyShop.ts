import { type QueryClient, queryOptions, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { usePulseMutation } from '@/core/bus/usePulseMutation'
import { adoptAfarinBalance } from './afarinBalance'
import { fetchStudyShop, purchaseShopItems } from './economyApi'
import type { ShopCatalog } from './economyRecords'
import { lastRequestTime, stampRequestTime } from './seededQuery'

const studyShopQuery = queryOptions({
  queryKey: ['study', 'shop'],
  queryFn: stampRequestTime('shop', fetchStudyShop),
  staleTime: 30_000,
})

/** What afarin buys, with the ids of what the student owns. */
export function useStudyShop(enabled = true) {
  const query = useQuery({ ...studyShopQuery, enabled })
  const { data } = query
  useEffect(() => {
    const sentAt = lastRequestTime('shop')
    if (data && sentAt) adoptAfarinBalance(data.balance, sentAt)
  }, [data])
  return { ...query, owned: new Set(data?.items.filter(item => item.owned).map(item => item.id)) }
}

/** Buys items by their ids. A refusal for too little afarin has the error code AFARIN_INSUFFICIENT. */
export function useShopPurchase() {
  const client = useQueryClient()
  return usePulseMutation<ShopCatalog, Error, string[]>({
    mutationFn: async items => {
      const sentAt = Date.now()
      const catalog = await purchaseShopItems(items)
      adoptAfarinBalance(catalog.balance, sentAt)
      return catalog
    },
    onSuccess: catalog => client.setQueryData(studyShopQuery.queryKey, catalog),
    affects: ['afarin', 'shop'],
    // Without a network the student is told at once, instead of a purchase that runs by itself later.
    networkMode: 'always',
  })
}

export const invalidateStudyShop = (client: QueryClient) =>
  client.invalidateQueries({ queryKey: studyShopQuery.queryKey })
