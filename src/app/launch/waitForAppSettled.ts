import type { Query, QueryClient } from '@tanstack/react-query'
import { nextFrame } from '@/core/time/nextFrame'
import { wait } from '@/core/time/wait'

/** What the device already has is shown, and renewed later. */
const missing = { predicate: ({ state }: Query) => state.data === undefined }
const pollMs = 120
const longestPollingMs = 5000

/**
 * Resolves once the fonts have loaded, two frames have been painted, and what the device lacks has come from the server
 * or takes too long.
 */
export async function waitForAppSettled(client: QueryClient, onShare: (share: number) => void) {
  await Promise.all([document.fonts.ready.catch(() => {}), nextFrame().then(nextFrame)])
  onShare(0.35)
  const start = Date.now()
  let restedPolls = 0
  while (true) {
    const count = client.getQueryCache().getAll().length
    const fetching = client.isFetching(missing)
    onShare(0.35 + 0.65 * (count ? (count - fetching) / count : 1))
    restedPolls = fetching ? 0 : restedPolls + 1
    if (restedPolls === 2 || Date.now() - start > longestPollingMs) return
    await wait(pollMs)
  }
}
