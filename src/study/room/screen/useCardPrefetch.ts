import { useQueryClient } from '@tanstack/react-query'
import type { PointerEvent } from 'react'
import { failsAtOnce } from '@/core/api/failsAtOnce'
import { fetchRoomCard, roomCardQueryKey } from '../data/roomQueries'

/** Returns a handler for presses anywhere in the room. A pressed person's card is there when the finger lifts. */
export function useCardPrefetch() {
  const cache = useQueryClient()
  return ({ target }: PointerEvent) => {
    const id = (target as Element).closest<HTMLElement>('[data-presence-id]')?.dataset.presenceId
    if (!id) return
    void cache.prefetchQuery({
      ...failsAtOnce,
      queryKey: roomCardQueryKey(id),
      queryFn: () => fetchRoomCard(id),
      staleTime: 15_000,
      retry: false,
    })
  }
}
