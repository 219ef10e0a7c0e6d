import { apiFetch } from '../api/apiFetch'
import { isAnalyticsEnabled } from './analyticsSwitch'

// What the student does is counted as named events, which are sent to the app's own API in batches. They are kept in
// memory only, and only while a student is signed in.

interface UsageEvent {
  /** The event's name. */
  e: string
  /** The screen it happened on. */
  s?: string
  /** When it happened, in milliseconds since the epoch. */
  t: number
}

export const eventsPath = '/api/v1/me/events'

const mostEvents = 200
const batchSize = 40
const pauseMs = 60_000
const longestPauseMs = 600_000

let user: string | null = null
let events: UsageEvent[] = []
const context = { screen: '', platform: '', version: '' }
let timer: ReturnType<typeof setTimeout> | undefined
let sending: Promise<void> | null = null
let failures = 0
let watchesPage = false

export function setUsageEventContext(key: string, value: string) {
  if (Object.hasOwn(context, key)) context[key as keyof typeof context] = value
}

/** Another student, or none, starts with an empty queue. */
export function setUsageEventUser(next: string | null) {
  if (next !== user) events = []
  user = next
}

export function enqueueUsageEvent(name: string, at = Date.now()) {
  if (user === null || !isAnalyticsEnabled()) return
  events = [...events, { e: name, ...(context.screen && { s: context.screen }), t: at }].slice(-mostEvents)
  watchPage()
  if (events.length >= batchSize && failures === 0) void flush()
  else schedule()
}

/** Sends everything that waits, batch after batch, until a send fails. */
export async function flushAllUsageEvents() {
  await sending
  while (events.length > 0) {
    const before = events.length
    await flush()
    if (events.length >= before) return
  }
}

function watchPage() {
  if (watchesPage) return
  watchesPage = true
  const leave = () => void flush(true)
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'hidden') leave()
  })
  window.addEventListener('pagehide', leave)
}

function schedule() {
  if (timer !== undefined || events.length === 0) return
  timer = setTimeout(
    () => {
      timer = undefined
      void flush()
    },
    Math.min(longestPauseMs, pauseMs * 2 ** failures),
  )
}

/** With `keepalive` the request survives the page that sent it. */
async function flush(keepalive = false) {
  // The student may have switched the analytics off since.
  if (!isAnalyticsEnabled()) events = []
  if (sending || user === null || events.length === 0) return
  const sender = user
  const batch = events.slice(0, batchSize)
  events = events.slice(batchSize)
  sending = send(batch, keepalive)
    .then(
      () => {
        failures = 0
      },
      error => {
        if (!mayComeThrough(error) || user !== sender) return
        events = [...batch, ...events].slice(-mostEvents)
        failures += 1
      },
    )
    .finally(() => {
      sending = null
      clearTimeout(timer)
      timer = undefined
      schedule()
    })
  await sending
}

function send(batch: UsageEvent[], keepalive: boolean) {
  const { platform, version } = context
  const body = { events: batch, ...(platform && { platform }), ...(version && { version }) }
  return apiFetch(eventsPath, { method: 'POST', body, timeoutMs: 10_000, keepalive })
}

function mayComeThrough(error: unknown) {
  const status = Number((error as { status?: unknown } | null)?.status) || 0
  return status === 0 || status === 429 || status >= 500
}
