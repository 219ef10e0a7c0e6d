import { onlineManager, QueryClient } from '@tanstack/react-query'

export function createQueryClient() {
  // The library takes every start for an online one, so after an offline one it would miss that the network comes.
  if (navigator.onLine === false) window.addEventListener('online', refetchAfterOfflineStart, { once: true })
  return new QueryClient({ defaultOptions: { queries: { staleTime: 60_000, retry: 1, refetchOnWindowFocus: false } } })
}

function refetchAfterOfflineStart() {
  onlineManager.setOnline(false)
  onlineManager.setOnline(true)
}
