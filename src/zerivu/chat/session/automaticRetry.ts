import { isAbortError, isNetworkError, isRefusal } from '@/core/api/apiError'
import { apiFetch } from '@/core/api/apiFetch'
import { holdPage } from '@/core/pageHold'
import { setTelemetryTag } from '@/core/telemetry/telemetry'

const shortestPauseMs = 1200
const longestPauseMs = 15_000

/**
 * Repeats a question whose connection was lost, once for each request id, when the app is visible and the server can be
 * reached. The browser may call a dead line online, so the server itself is asked first.
 */
export function createAutomaticRetry(retry: () => void) {
  const tried = new Set<string>()
  let candidate: string | null = null
  let timer: ReturnType<typeof setTimeout> | undefined
  let letPageGo = () => {}

  function arm(pauseMs = shortestPauseMs) {
    clearTimeout(timer)
    timer = undefined
    if (candidate === null || document.hidden || navigator.onLine === false) return
    const own = setTimeout(async () => {
      const isBack = await canReachServer()
      // Something has begun anew or ended the waiting.
      if (timer !== own) return
      if (!isBack) return arm(Math.min(1.5 * pauseMs, longestPauseMs))
      tried.add(candidate!)
      candidate = null
      setTelemetryTag('ai_retry', 'auto')
      retry()
      letPageGo()
    }, pauseMs)
    timer = own
  }
  const armAnew = () => arm()

  return {
    /** Names the question to repeat, or none. */
    offer(requestId: string | null | undefined) {
      candidate = requestId && !tried.has(requestId) ? requestId : null
      letPageGo()
      // A page that is loaded anew would leave it to the student to ask again.
      if (candidate !== null) letPageGo = holdPage()
      arm()
    },
    /** Follows the page and the network. Returns its cleanup. */
    watch() {
      document.addEventListener('visibilitychange', armAnew)
      window.addEventListener('online', armAnew)
      return () => {
        document.removeEventListener('visibilitychange', armAnew)
        window.removeEventListener('online', armAnew)
        clearTimeout(timer)
        timer = undefined
        letPageGo()
      }
    },
  }
}

/** A refusal is an answer too. */
const canReachServer = () => apiFetch('/api/v1/me/pulse', { timeoutMs: 10_000 }).then(() => true, isRefusal)

/** Returns true if the connection broke. After any other failure, the same request would only fail again. */
export function isConnectionLost(error: unknown) {
  const { status, message } = Object(error) as { status?: unknown; message?: unknown }
  return isAbortError(error) || isNetworkError(error) || status === 0 || /^\s*</.test(String(message))
}
