import { z } from 'zod'
import { apiFetch } from '@/core/api/apiFetch'
import { isOwnerSignedIn, whenSessionClaimed } from '@/core/owner/accountOwner'
import { writeText } from '@/core/storage/localStore'
import { pullReading } from './pullReading'
import {
  lastAckKey,
  loadReadingOutbox,
  type ReadingProgressEvent,
  saveReadingOutbox,
  setReadingSender,
} from './readingOutbox'

const batchSize = 50
const batchLimit = 50

const answerSchema = z.object({ acked_event_ids: z.array(z.string()).default([]) })

/** Returns true if anything on this device changed, because the server had to be heard first. */
export async function sendReadingOutbox(): Promise<boolean> {
  await whenSessionClaimed()
  let isChanged = false
  let hasHeard = false
  const hearServer = async () => {
    isChanged = (await pullReading()) || isChanged
    hasHeard = true
  }
  for (let sent = 0; sent < batchLimit && isOwnerSignedIn(); sent++) {
    // Counts that this device has from earlier must not overwrite what the student has read elsewhere since.
    if (!hasHeard && loadReadingOutbox().some(event => event.before)) await hearServer()
    const events = loadReadingOutbox()
    // Some events were sent before without an answer. If only the answer was lost, the server has counted them already,
    // and hearing it has just counted them a second time on this device. The server ignores events that it knows. So
    // these are sent alone, and the others only after the server has been heard again.
    const repeated = events.filter(event => event.sent && event.before)
    const batch = (repeated.length ? repeated : events).slice(0, batchSize)
    if (!batch.length || !isOwnerSignedIn()) break

    saveReadingOutbox(events.map(event => (batch.includes(event) ? { ...event, sent: true } : event)))
    const answer = await apiFetch('/api/v1/study/sync', { method: 'POST', body: { events: toWire(batch) } })
    const acked = new Set(answerSchema.parse(answer).acked_event_ids)
    if (!acked.size) break
    // First: a window that reads in between must not miss that these are no longer in the outbox.
    writeText(lastAckKey, [...acked][0]!)
    saveReadingOutbox(loadReadingOutbox().filter(event => !acked.has(event.id)))
    if (repeated.length) await hearServer()
  }
  return isChanged
}

setReadingSender(sendReadingOutbox)

let lastTime = 0

/** Counts that were laid over the server's are dated now, after whatever they were laid over. */
const toWire = (batch: ReadingProgressEvent[]) =>
  batch.map(({ sent, before, adds, ...event }) => {
    if (!before) return event
    lastTime = Math.max(Date.now(), lastTime + 1)
    return { ...event, occurred_at: new Date(lastTime).toISOString() }
  })
