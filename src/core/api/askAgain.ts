import { isRefusal } from './apiError'

const askAgainMs = 30_000

interface QueryFailure {
  data?: unknown
  error: Error | null
}

/**
 * Returns when to repeat a query that has failed and left its screen without data. A refusal would only come again, and
 * an offline device is told when the network is back.
 */
export function askAgainAfter({ data, error }: QueryFailure): number | false {
  return error !== null && data === undefined && !isRefusal(error) && navigator.onLine && askAgainMs
}
