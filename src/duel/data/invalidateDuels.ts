import type { QueryClient } from '@tanstack/react-query'

// This file has nothing else, because the pulse calls it and is part of the first screen.

/** Has every duel, the list, the friends and the blocks fetched anew. */
export const invalidateDuels = (client: QueryClient) => client.invalidateQueries({ queryKey: ['duels'] })
