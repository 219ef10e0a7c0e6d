import { apiFetch } from '@/core/api/apiFetch'
import { wait } from '@/core/time/wait'
import { liveNoticeBatchSchema } from './liveNotice'
import { showLiveNotice } from './liveNotices'

/** The server holds a request until there is news. */
const longestRequest = 40_000
/** Should it answer at once without any, the next request waits. */
const shortestRound = 1000
const longestPause = 30_000

/** Asks for live notices for as long as the page is seen. Gives the function that ends it. */
export function pollLiveNotices(): () => void {
  let isOver = false
  let isRunning = false
  let cursor: number | null = null
  let request = new AbortController()
  let requestedAt = Number.NEGATIVE_INFINITY
  let failures = 0

  const isWanted = () => !isOver && !document.hidden

  async function ask() {
    await wait(requestedAt + shortestRound - performance.now())
    if (!isWanted()) return
    requestedAt = performance.now()
    request = new AbortController()
    const query = cursor === null ? '' : `?after=${cursor}`
    const answer = await apiFetch(`/api/v1/play/live${query}`, { timeoutMs: longestRequest, signal: request.signal })
    const { after, notices } = liveNoticeBatchSchema.parse(answer)
    cursor = after
    failures = 0
    // A student who signed out meanwhile gets no more.
    if (!isOver) notices.forEach(showLiveNotice)
  }

  async function run() {
    if (isRunning) return
    isRunning = true
    while (isWanted()) {
      try {
        await ask()
      } catch {
        if (isWanted()) await wait(Math.min(longestPause, 2000 * 2 ** failures++))
      }
    }
    isRunning = false
  }

  const onVisibility = () => (document.hidden ? request.abort() : void run())
  const onOnline = () => void run()
  document.addEventListener('visibilitychange', onVisibility)
  window.addEventListener('online', onOnline)
  void run()
  return () => {
    isOver = true
    request.abort()
    document.removeEventListener('visibilitychange', onVisibility)
    window.removeEventListener('online', onOnline)
  }
}
