import { isAbortError, isNetworkError } from '@/core/api/apiError'
import { setTelemetryTag } from '@/core/telemetry/telemetry'

const retryDelayMs = 1200

/** Repeats a question whose connection was lost, once for each request id, when the app is visible and online. */
export function createAutomaticRetry(retry: () => void) {
  const tried = new Set<string>()
  let candidate: string | null = null
  let timer: ReturnType<typeof setTimeout> | undefined

  function arm() {
    clearTimeout(timer)
    if (candidate === null || document.hidden || navigator.onLine === false) return
    timer = setTimeout(() => {
      tried.add(candidate!)
      candidate = null
      setTelemetryTag('ai_retry', 'auto')
      retry()
    }, retryDelayMs)
  }

  return {
    /** Names the question to repeat, or none. */
    offer(requestId: string | null | undefined) {
      candidate = requestId && !tried.has(requestId) ? requestId : null
      arm()
    },
    /** Follows the page and the network. Returns its cleanup. */
    watch() {
      document.addEventListener('visibilitychange', arm)
      window.addEventListener('online', arm)
      return () => {
        document.removeEventListener('visibilitychange', arm)
        window.removeEventListener('online', arm)
        clearTimeout(timer)
      }
    },
  }
}

/** Returns true if the connection broke. After any other failure, the same request would only fail again. */
export function isConnectionLost(error: unknown) {
  const { status, message } = Object(error) as { status?: unknown; message?: unknown }
  return isAbortError(error) || isNetworkError(error) || status === 0 || /^\s*</.test(String(message))
}
