import type { QueryClient } from '@tanstack/react-query'
import { sessionQuery } from '@/auth/session/sessionQuery'
import { nextFrame } from '@/core/time/nextFrame'
import { wait } from '@/core/time/wait'
import { readKeptHistory } from '@/study/data/days/keptHistory'

const pollMs = 120
const longestPollingMs = 5000

/**
 * Resolves once the fonts have loaded, two frames have been painted, and queries have stopped fetching or timed out. A
 * device that has heard the server before shows what it keeps, so there only the session is waited for.
 */
export async function waitForAppSettled(client: QueryClient, onShare: (share: number) => void) {
  await Promise.all([document.fonts.ready.catch(() => {}), nextFrame().then(nextFrame)])
  onShare(0.35)
  const awaited = readKeptHistory() ? { queryKey: sessionQuery.queryKey } : {}
  const start = Date.now()
  let restedPolls = 0
  while (true) {
    const count = client.getQueryCache().getAll().length
    const fetching = client.isFetching(awaited)
    onShare(0.35 + 0.65 * (count ? (count - fetching) / count : 1))
    restedPolls = fetching ? 0 : restedPolls + 1
    if (restedPolls === 2 || Date.now() - start > longestPollingMs) return
    await wait(pollMs)
  }
}
