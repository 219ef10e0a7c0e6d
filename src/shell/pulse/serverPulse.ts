import { z } from 'zod'
import { onAppResume } from '@/core/android/appLifecycle'
import { apiFetch } from '@/core/api/apiFetch'
import { notifyServerChange, type PulseSection, pulseSections } from '@/core/bus/invalidationBus'

// The server keeps a revision of each section of the student's data. A pulse asks for them and announces what changed.

const answerSchema = z.object({ revisions: z.record(z.string(), z.number()), server_time: z.string() })
type Revisions = Record<PulseSection, number>

const shortestPause = 5000
const pauseWhileStudying = 5000
const pauseOtherwise = 30_000
/** What was fetched longer ago than this may have changed before the first pulse. */
const freshTime = 20_000

// Not the wall clock, which the student may set back.
const now = () => performance.now()

/** When the app began to fetch. Its code is loaded earlier, while the student signs in. */
let startedAt: number | null = null
let isPulsing = false
let lastStart = Number.NEGATIVE_INFINITY
let lastRevisions: Revisions | null = null
/** A pulse failed before any succeeded. */
let hasMissed = false

/** Asks once, unless it just did or nobody sees the page. Never fails. */
export async function runServerPulse(timerRunning: boolean): Promise<void> {
  if (isPulsing || document.hidden || now() - lastStart < shortestPause) return
  isPulsing = true
  lastStart = now()
  try {
    const answer = answerSchema.parse(await apiFetch('/api/v1/me/pulse', { timeoutMs: 10_000 }))
    const revisions = Object.fromEntries(
      pulseSections.map(section => [section, answer.revisions[section] ?? 0]),
    ) as Revisions
    notifyServerChange(changedSections(revisions, timerRunning))
    lastRevisions = revisions
  } catch {
    hasMissed ||= lastRevisions === null
  } finally {
    isPulsing = false
  }
}

function changedSections(revisions: Revisions, timerRunning: boolean): readonly PulseSection[] {
  const before = lastRevisions
  if (before) return pulseSections.filter(section => revisions[section] !== before[section])
  if (hasMissed || (startedAt !== null && now() - startedAt > freshTime)) return pulseSections
  return timerRunning ? ['study'] : []
}

/** Pulses at once, from time to time, and whenever the student or the network is back. Gives the function that ends it. */
export function startServerPulse(timerRunning: boolean): () => void {
  startedAt ??= now()
  const pulse = () => void runServerPulse(timerRunning)
  // An interval makes up for a late tick with an early one, which would come too soon after the last pulse.
  let next: ReturnType<typeof setTimeout>
  const tick = () => {
    pulse()
    next = setTimeout(tick, timerRunning ? pauseWhileStudying : pauseOtherwise)
  }
  tick()
  document.addEventListener('visibilitychange', pulse)
  window.addEventListener('online', pulse)
  const stopResume = onAppResume(pulse)
  return () => {
    clearTimeout(next)
    document.removeEventListener('visibilitychange', pulse)
    window.removeEventListener('online', pulse)
    stopResume()
  }
}
