/** People, board and league lie under this key, so invalidating it refetches all three. */
export const presenceQueryKey = ['study', 'presence'] as const
