import type { QueryClient } from '@tanstack/react-query'

// This file has nothing else, because the pulse calls it and is part of the first screen.

export const cheerInboxQueryKey = ['study', 'room', 'cheers'] as const
export const roomCardKey = ['study', 'room', 'card'] as const

/** Refetches the student's cheers and every card that is open or was. */
export function invalidateRoomCheers(cache: QueryClient) {
  void cache.invalidateQueries({ queryKey: cheerInboxQueryKey })
  void cache.invalidateQueries({ queryKey: roomCardKey })
}
