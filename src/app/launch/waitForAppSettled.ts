import type { QueryClient } from '@tanstack/react-query'
import { wait } from '@/core/time/wait'

const pollTime = 120
const longestPolling = 5000

/** Ends when the fonts are there, two frames were drawn and the server-state cache rests. */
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
    if (restedPolls === 2 || Date.now() - start > longestPolling) return
    await wait(pollTime)
  }
}

/** A page in the background draws no frames. */
function nextFrame() {
  return Promise.race([new Promise<unknown>(resolve => requestAnimationFrame(resolve)), wait(100)])
}
