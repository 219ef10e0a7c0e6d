/** Stands apart from the client, because home reads the challenge from the cache before the client has loaded. */
export const challengeQueryKey = ['study', 'challenge'] as const

const askAgainMs = 30_000

/**
 * Returns when to read the challenge again: soon while its questions are being written, and after a while if it could not
 * be loaded. One lost answer must not take it away for as long as the screen is open.
 */
export const challengePollMs = (
  { data, status }: { data?: { status: string }; status: 'pending' | 'error' | 'success' },
  preparingMs: number,
) => (data ? data.status === 'preparing' && preparingMs : status === 'error' && askAgainMs)
