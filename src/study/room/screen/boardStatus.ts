interface BoardQuery {
  data: unknown
  isError: boolean
  errorUpdateCount: number
}

/** "lost" is a board that was shown and whose last refresh failed: it stays on the screen. */
export type BoardStatus = 'loading' | 'ok' | 'lost' | 'failed'

export function boardStatus({ data, isError, errorUpdateCount }: BoardQuery): BoardStatus {
  if (data) return isError ? 'lost' : 'ok'
  // A query without data counts as pending again while it is repeated, which would make the screen flicker.
  return errorUpdateCount > 0 ? 'failed' : 'loading'
}
