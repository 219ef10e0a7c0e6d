import { settings } from '../settings'
import { runWhenIdle } from '../time/idle'
import { isAnalyticsEnabled } from './analyticsSwitch'
import type { Collector } from './collector'

// Errors go to a collector that speaks the Sentry protocol. Its client is fetched when the page is idle; until then the
// reports wait here. Nothing that goes wrong in reporting may disturb the student.

type Operation = (collector: Collector) => void

const mostWaitingErrors = 30
const longestWaitMs = 15_000

let state: 'idle' | 'loading' | 'dead' = 'idle'
let collector: Collector | null = null
/** The last value of each tag and the student. The start sets dozens of tags, which must not take the errors' room. */
const facts = new Map<string, Operation>()
let errors: Operation[] = []

const isEnabled = () => settings.collectorAddress !== '' && isAnalyticsEnabled()

/** Runs the operation, or leaves it to `keep` if the client is still to come. */
function run(operation: Operation, keep: () => void) {
  if (collector) {
    try {
      operation(collector)
    } catch {}
  } else if (state === 'loading' || (state === 'idle' && isEnabled())) keep()
}

/** `place` names the part of the app that caught the error. */
export function reportError(error: unknown, place?: string) {
  const capture: Operation = to => to.capture(error, place)
  run(capture, () => {
    if (errors.length < mostWaitingErrors) errors.push(capture)
  })
}

function setFact(key: string, set: Operation) {
  run(set, () => facts.set(key, set))
}

export const setReporterTag = (key: string, value: string) => setFact(key, to => to.setTag(key, value))

export const setReporterUser = (id: string | null) => setFact('', to => to.setUser(id))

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
  const waiting = [...facts.values(), ...errors]
  facts.clear()
  errors = []
  for (const operation of waiting) run(operation, () => {})
}
