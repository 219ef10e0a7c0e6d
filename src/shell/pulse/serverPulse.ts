import { z } from 'zod'
import { onAppResume } from '@/core/android/appLifecycle'
import { apiFetch } from '@/core/api/apiFetch'
import { forgetLostCalls, noteLostCall, takeLostCalls } from '@/core/api/lostCalls'
import { notifyServerChange, type PulseSection, pulseSections } from '@/core/bus/invalidationBus'

// The server keeps a revision number for each section of the student's data. A pulse fetches these numbers and
// announces the changed sections on the invalidation bus.

const answerSchema = z.object({ revisions: z.record(z.string(), z.number()), server_time: z.string() })
type Revisions = Record<PulseSection, number>

const shortestPauseMs = 5000
const pauseWhileStudyingMs = 5000
const pauseOtherwiseMs = 30_000
/** If the first pulse is answered later than this after the start, all sections are treated as changed. */
const freshMs = 20_000

// This is a monotonic clock, because the student may set the wall clock back.
const now = () => performance.now()

/** When the pulse was first started. The module's load time won't do, since it may load during sign-in. */
let startedAt: number | null = null
let isPulsing = false
let lastStart = Number.NEGATIVE_INFINITY
let lastRevisions: Revisions | null = null
/** True if a pulse failed before any had succeeded. */
let hasMissed = false

/** Runs one pulse, unless one is running, one has just started, or the page is hidden. It never rejects. */
export async function runServerPulse(timerRunning: boolean): Promise<void> {
  if (isPulsing || document.hidden || now() - lastStart < shortestPauseMs) return
  isPulsing = true
  lastStart = now()
  try {
    const answer = answerSchema.parse(await apiFetch('/api/v1/me/pulse', { timeoutMs: 10_000 }))
    const revisions = Object.fromEntries(
      pulseSections.map(section => [section, answer.revisions[section] ?? 0]),
    ) as Revisions
    notifyServerChange(changedSections(revisions, timerRunning))
    lastRevisions = revisions
    if (takeLostCalls()) window.dispatchEvent(new Event('online'))
  } catch {
    hasMissed ||= lastRevisions === null
    noteLostCall()
  } finally {
    isPulsing = false
  }
}

function changedSections(revisions: Revisions, timerRunning: boolean): readonly PulseSection[] {
  const before = lastRevisions
  if (before) return pulseSections.filter(section => revisions[section] !== before[section])
  if (hasMissed || (startedAt !== null && now() - startedAt > freshMs)) return pulseSections
  return timerRunning ? ['study'] : []
}

/** Runs a pulse now, then periodically, and when the app or the network comes back. Returns its cleanup. */
export function startServerPulse(timerRunning: boolean): () => void {
  startedAt ??= now()
  const pulse = () => void runServerPulse(timerRunning)
  // Timeouts are chained because `setInterval` follows a late tick with an early one, which `shortestPauseMs` would
  // reject.
  let next: ReturnType<typeof setTimeout>
  const tick = () => {
    pulse()
    next = setTimeout(tick, timerRunning ? pauseWhileStudyingMs : pauseOtherwiseMs)
  }
  tick()
  document.addEventListener('visibilitychange', pulse)
  // When the browser itself notices that the network is back, everybody has been told.
  window.addEventListener('online', forgetLostCalls)
  window.addEventListener('online', pulse)
  const stopResume = onAppResume(pulse)
  return () => {
    clearTimeout(next)
    document.removeEventListener('visibilitychange', pulse)
    window.removeEventListener('online', forgetLostCalls)
    window.removeEventListener('online', pulse)
    stopResume()
  }
}
