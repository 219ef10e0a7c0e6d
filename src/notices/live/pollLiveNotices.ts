import { apiFetch } from '@/core/api/apiFetch'
import { wait } from '@/core/time/wait'
import { liveNoticeBatchSchema } from './liveNotice'
import { showLiveNotice } from './liveNotices'

/** The timeout is long because the server holds a request open until it has a notice. */
const longestRequestMs = 40_000
/** The shortest time between two requests, in case the server responds at once. */
const shortestRoundMs = 1000
const longestPauseMs = 30_000

/** Long-polls for live notices while the page is visible. Returns its cleanup. */
export function pollLiveNotices(): () => void {
  let isOver = false
  let isRunning = false
  let cursor: number | null = null
  let request = new AbortController()
  let requestedAt = Number.NEGATIVE_INFINITY
  let failures = 0

  const isWanted = () => !isOver && !document.hidden

  async function ask() {
    await wait(requestedAt + shortestRoundMs - performance.now())
    if (!isWanted()) return
    requestedAt = performance.now()
    request = new AbortController()
    const query = cursor === null ? '' : `?after=${cursor}`
    const answer = await apiFetch(`/api/v1/play/live${query}`, { timeoutMs: longestRequestMs, signal: request.signal })
    const { after, notices } = liveNoticeBatchSchema.parse(answer)
    cursor = after
    failures = 0
    // Polling may have been stopped meanwhile, for example by a sign-out.
    if (!isOver) notices.forEach(showLiveNotice)
  }

  async function run() {
    if (isRunning) return
    isRunning = true
    while (isWanted()) {
      try {
        await ask()
      } catch {
        if (isWanted()) await wait(Math.min(longestPauseMs, 2000 * 2 ** failures++))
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
