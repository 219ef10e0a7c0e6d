import { onlineManager, QueryClient } from '@tanstack/react-query'
import { ApiError } from '@/core/api/apiError'
import { askAgainAfter } from '@/core/api/askAgain'

const longestWaitMs = 12_000

const isLost = (error: Error | null) => error instanceof ApiError && error.status === 0

/** After a long wait for nothing, the screen should say so instead of waiting once more. */
const retryOnce = (failures: number, error: Error) =>
  failures < 1 && !(error instanceof ApiError && error.waitedMs > longestWaitMs)

export function createQueryClient() {
  // The library takes every start for an online one, so after an offline one it would miss that the network comes.
  if (navigator.onLine === false) window.addEventListener('online', refetchAfterOfflineStart, { once: true })
  const client = new QueryClient({
    defaultOptions: {
      queries: {
        ...{ staleTime: 60_000, retry: retryOnce, refetchOnWindowFocus: false },
        refetchInterval: ({ state }) => askAgainAfter(state),
      },
    },
  })
  // The library refetches only if the browser was offline before, but a connected line can be dead as well.
  const refetchLost = () =>
    client.refetchQueries({ type: 'active', predicate: ({ state }) => isLost(state.error) }, { cancelRefetch: false })
  window.addEventListener('online', refetchLost)
  return client
}

function refetchAfterOfflineStart() {
  onlineManager.setOnline(false)
  onlineManager.setOnline(true)
}
