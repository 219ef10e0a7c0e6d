import { askAgainAfter } from '@/core/api/askAgain'

/** Stands apart from the client, because home reads the challenge from the cache before the client has loaded. */
export const challengeQueryKey = ['study', 'challenge'] as const

const unsureMs = 5000

/** Returns when to read the challenge again: soon while its questions are being written, or a call was lost. */
export function challengePollMs(
  { data, error }: { data?: { status: string; is_unsure?: boolean }; error: Error | null },
  preparingMs: number,
) {
  if (data?.is_unsure) return unsureMs
  return data ? data.status === 'preparing' && preparingMs : askAgainAfter({ data, error })
}
