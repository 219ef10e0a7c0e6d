import type { ReplaySessionIds, TelemetrySink } from './telemetrySink'

// The one entry point for usage events, tags and error reports. What collects them is fetched after the first screen, so
// calls made before that are kept with their time.

type Call = (sink: TelemetrySink) => void

const mostWaiting = 200
const slowCallMs = 5000
const waiting: Call[] = []
let sink: TelemetrySink | null = null

function send(call: Call) {
  if (sink) call(sink)
  else if (waiting.length < mostWaiting) waiting.push(call)
}

/** Passes everything on to the sink from now on. Returns the calls that were made before, for the sink's owner to run. */
export function connectTelemetry(next: TelemetrySink) {
  sink = next
  const calls = waiting.splice(0)
  return () => {
    for (const call of calls) call(next)
  }
}

export function trackEvent(name: string) {
  const at = Date.now()
  send(to => to.trackEvent(name, at))
}

/** Tracks an event that also marks the student's session as worth reviewing. */
export function trackImportantEvent(name: string) {
  const at = Date.now()
  send(to => to.trackImportantEvent(name, at))
}

export const setTelemetryTag = (key: string, value: string) => send(to => to.setTag(key, value))

/** Status 0 is a call without an answer. */
export const reportApiFailure = (path: string, status: number, requestId?: string) =>
  send(to => to.reportApiFailure(path, status, requestId))

export function reportApiSlow(path: string, elapsedMs: number) {
  if (elapsedMs >= slowCallMs) send(to => to.reportApiSlow(path, elapsedMs))
}

export const captureError = (error: unknown, place?: string) => send(to => to.captureError(error, place))

/** Sends the events that wait, because after a sign-out they would belong to nobody. */
export const flushUsageEvents = async () => sink?.flush()

/** Returns the ids of the running session replay, or null if none runs. */
export const getReplaySessionIds = (): ReplaySessionIds | null => sink?.getReplaySessionIds() ?? null
