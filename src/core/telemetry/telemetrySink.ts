import { reportError, setReporterTag } from './errorReporter'
import { getReplaySession, markReplayImportant, sendReplayEvent, setReplayTag } from './replay/replayAnalytics'
import { enqueueUsageEvent, eventsPath, flushAllUsageEvents, setUsageEventContext } from './usageEvents'

/** The ids by which the session-replay service knows this visit, as the tutor's requests carry them. */
export interface ReplaySessionIds {
  project_id: string
  user_id: string
  session_id: string
}

/**
 * Hands events to the replay and the usage events, and tags to these and to the error reports. A failure to send the
 * events is not an event itself. It would have to be sent too, which on a bad connection would never end.
 */
export const telemetrySink = {
  trackEvent(name: string, at = Date.now()) {
    sendReplayEvent(name)
    enqueueUsageEvent(name, at)
  },
  trackImportantEvent(name: string, at = Date.now()) {
    telemetrySink.trackEvent(name, at)
    markReplayImportant(name)
  },
  setTag(key: string, value: string) {
    setReplayTag(key, value)
    setUsageEventContext(key, value)
    setReporterTag(key, value)
  },
  reportApiFailure(path: string, status: number, requestId?: string) {
    // A 401 only means that the access has run out, which is renewed.
    if (status === 401) return
    setReplayTag('api_fail', `${status} ${normalizeApiPath(path)}`)
    if (requestId) setReplayTag('request_id', requestId)
    if (path === eventsPath) return
    if (status >= 500) telemetrySink.trackImportantEvent('api_server_error')
    else telemetrySink.trackEvent(apiEvents[status] ?? 'api_client_error')
  },
  reportApiSlow(path: string, elapsedMs: number) {
    const bucket = elapsedMs >= 20_000 ? '20s+' : elapsedMs >= 10_000 ? '10s+' : '5s+'
    setReplayTag('api_slow', `${normalizeApiPath(path)} ${bucket}`)
    if (path !== eventsPath) telemetrySink.trackEvent('api_slow')
  },
  captureError: reportError,
  flush: flushAllUsageEvents,
  getReplaySessionIds(): ReplaySessionIds | null {
    const session = getReplaySession()
    return session && { project_id: session.projectId, user_id: session.userId, session_id: session.sessionId }
  },
}

export type TelemetrySink = typeof telemetrySink

const apiEvents: Partial<Record<number, string>> = { 0: 'api_offline', 429: 'api_rate_limited' }

/** Calls of one endpoint get one name, which holds neither ids nor parameters. */
export const normalizeApiPath = (path: string) =>
  path
    .replace(/\?.*$/s, '')
    .replace(/^\/api\/v\d+/, '')
    // The code of a friend's invitation stands in the path.
    .replace(/^(\/campaign-offers)\/[^/]+/, '$1/:code')
    .split('/')
    .map(segment => (/^(\d+|[\da-f-]{8,})$/i.test(segment) ? ':id' : segment))
    .join('/')
