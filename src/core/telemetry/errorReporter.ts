import { settings } from '../settings'
import { runWhenIdle } from '../time/idle'
import { isAnalyticsEnabled } from './analyticsSwitch'
import type { Collector } from './collector'

// Errors go to a collector that speaks the Sentry protocol. Its client is fetched when the page is idle; until then the
// reports wait here. Nothing that goes wrong in reporting may disturb the student.

type Operation = (collector: Collector) => void

const mostPending = 30
const longestWaitMs = 15_000

let state: 'idle' | 'loading' | 'dead' = 'idle'
let collector: Collector | null = null
let pending: Operation[] = []

const isEnabled = () => settings.collectorAddress !== '' && isAnalyticsEnabled()

function run(operation: Operation) {
  if (collector) {
    try {
      operation(collector)
    } catch {}
  } else if (state === 'loading' || (state === 'idle' && isEnabled())) {
    if (pending.length < mostPending) pending.push(operation)
  }
}

/** `place` names the part of the app that caught the error. */
export const reportError = (error: unknown, place?: string) => run(to => to.capture(error, place))

export const setReporterTag = (key: string, value: string) => run(to => to.setTag(key, value))

export const setReporterUser = (id: string | null) => run(to => to.setUser(id))

export function startErrorReporter() {
  if (state !== 'idle' || !isEnabled()) return
  state = 'loading'
  runWhenIdle(() => void connect(), { maxWaitMs: longestWaitMs })
}

async function connect() {
  try {
    const { createCollector } = await import('./collector')
    collector = createCollector(settings.collectorAddress)
  } catch {
    state = 'dead'
  }
  const waiting = pending
  pending = []
  if (collector) waiting.forEach(run)
}
