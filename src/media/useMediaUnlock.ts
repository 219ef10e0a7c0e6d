import { type QueryKey, useQueryClient } from '@tanstack/react-query'
import { usePulseMutation } from '@/core/bus/usePulseMutation'
import { adoptAfarinBalance } from '@/economy/afarinBalance'

/** Buys a track or a video for afarin. The list of the reply takes the place of the cached one. */
export function useMediaUnlock<List>(
  queryKey: QueryKey,
  unlock: (id: string) => Promise<{ list: List; balance: number }>,
) {
  const client = useQueryClient()
  return usePulseMutation<List, Error, string>({
    mutationFn: async id => {
      const sentAt = Date.now()
      const { list, balance } = await unlock(id)
      adoptAfarinBalance(balance, sentAt)
      return list
    },
    onSuccess: async list => {
      await client.cancelQueries({ queryKey })
      client.setQueryData(queryKey, list)
    },
    affects: ['afarin', 'shop'],
    // Without a network the student is told at once, instead of watching a button that waits.
    networkMode: 'always',
  })
}
