import { askAgainAfter } from '@/core/api/askAgain'

/** Stands apart from the client, because home reads the challenge from the cache before the client has loaded. */
export const challengeQueryKey = ['study', 'challenge'] as const

/** Returns when to read the challenge again: soon while its questions are being written. */
export const challengePollMs = (
  { data, error }: { data?: { status: string }; error: Error | null },
  preparingMs: number,
) => (data ? data.status === 'preparing' && preparingMs : askAgainAfter({ data, error }))
