import type { QueryClient } from '@tanstack/react-query'
import { nextFrame } from '@/core/time/nextFrame'
import { wait } from '@/core/time/wait'

const pollMs = 120
const longestPollingMs = 5000

/**
 * Resolves once the fonts have loaded, two frames have been painted, and queries have stopped fetching or timed out.
 */
export async function waitForAppSettled(client: QueryClient, onShare: (share: number) => void) {
  await Promise.all([document.fonts.ready.catch(() => {}), nextFrame().then(nextFrame)])
  onShare(0.35)
  const start = Date.now()
  let restedPolls = 0
  while (true) {
    const count = client.getQueryCache().getAll().length
    const fetching = client.isFetching()
    onShare(0.35 + 0.65 * (count ? (count - fetching) / count : 1))
    restedPolls = fetching ? 0 : restedPolls + 1
    if (restedPolls === 2 || Date.now() - start > longestPollingMs) return
    await wait(pollMs)
  }
}
