/** Stands apart from the client, because home reads the challenge from the cache before the client has loaded. */
export const challengeQueryKey = ['study', 'challenge'] as const
