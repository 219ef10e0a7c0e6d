import { z } from 'zod'
import { apiFetch } from '@/core/api/apiFetch'
import { isOwnerSignedIn, whenSessionClaimed } from '@/core/owner/accountOwner'
import { getStudyDeviceId } from '@/core/owner/deviceId'
import { randomId } from '@/core/randomId'
import { validItems } from '@/core/records/validItems'
import { createSerialQueue } from '@/core/serialQueue'
import { readStored, removeStored, writeStored, writeText } from '@/core/storage/localStore'
import { type PositionChange, type ReadCounts, readingChangeSchema } from './readingRecords'

// Changes of the reading record that the server has not acknowledged. All windows share the list on the device, so it
// is read afresh for each step.

const outboxKey = 'study.reading.outbox'
/** The last event that any window saw acknowledged. */
export const lastAckKey = 'study.reading.last-ack'
const batchSize = 50
const batchLimit = 50
const flushDelayMs = 3000

const eventSchema = z.object({
  id: z.string(),
  device_id: z.string(),
  type: z.literal('reading.progress'),
  entity_id: z.string(),
  occurred_at: z.string(),
  payload: readingChangeSchema,
  /**
   * True for an event that takes no more changes, because it is being sent or has a time of its own. This field is
   * never sent.
   */
  sent: z.boolean().optional(),
})
type ReadingProgressEvent = z.output<typeof eventSchema>

const answerSchema = z.object({ acked_event_ids: z.array(z.string()).default([]) })

export const loadReadingOutbox = () => validItems(eventSchema, readStored(outboxKey, z.array(z.unknown())) ?? [])

function saveOutbox(events: ReadingProgressEvent[]) {
  if (events.length) return writeStored(outboxKey, events)
  removeStored(outboxKey)
  return true
}

interface QueuedChange {
  pages?: ReadCounts
  rounds?: ReadCounts
  position?: PositionChange
}

const isEmpty = (counts: ReadCounts) => !Object.keys(counts).length

let flushTimer: ReturnType<typeof setTimeout> | undefined

/**
 * Queues a change for the server. `occurredAt` is for what happened earlier: such an event stays alone, because one
 * time counts for all that an event holds, and old reading must not pass for new. False when the device can't keep it.
 */
export function queueReadingProgress(
  bookId: string,
  volume: string,
  { pages = {}, rounds = {}, position }: QueuedChange,
  occurredAt?: string,
): boolean {
  if (!bookId || (isEmpty(pages) && isEmpty(rounds) && !position)) return true
  const events = loadReadingOutbox()
  const last = events.at(-1)
  const occurred_at = occurredAt ?? new Date().toISOString()
  if (last && !occurredAt && !last.sent && last.payload.book_ref === bookId && last.payload.volume === volume) {
    last.occurred_at = occurred_at
    last.payload = {
      ...last.payload,
      pages: { ...last.payload.pages, ...pages },
      rounds: { ...last.payload.rounds, ...rounds },
      ...(position && { position }),
    }
  } else {
    events.push({
      id: randomId(),
      device_id: getStudyDeviceId(),
      type: 'reading.progress',
      entity_id: `reading:${bookId}`.slice(0, 64),
      occurred_at,
      payload: { book_ref: bookId, volume, pages, rounds, ...(position && { position }) },
      ...(occurredAt && { sent: true }),
    })
  }
  clearTimeout(flushTimer)
  flushTimer = setTimeout(flushReadingOutbox, flushDelayMs)
  return saveOutbox(events)
}

/** Sends and pulls of reading progress run one after another, so that neither works on what the other is changing. */
export const runReadingSerially = createSerialQueue()

/** Sends what waits; never fails. */
export const flushReadingOutbox = () => runReadingSerially(sendReadingOutbox).catch(() => {})

export async function sendReadingOutbox() {
  await whenSessionClaimed()
  for (let sent = 0; sent < batchLimit && isOwnerSignedIn(); sent++) {
    const events = loadReadingOutbox()
    const batch = events.slice(0, batchSize)
    if (!batch.length) return
    saveOutbox(events.map((event, index) => (index < batchSize ? { ...event, sent: true } : event)))
    const answer = await apiFetch('/api/v1/study/sync', {
      method: 'POST',
      body: { events: batch.map(({ sent, ...event }) => event) },
    })
    const acked = new Set(answerSchema.parse(answer).acked_event_ids)
    if (!acked.size) return
    // First: a window that reads in between must not miss that these are no longer in the outbox.
    writeText(lastAckKey, [...acked][0]!)
    saveOutbox(loadReadingOutbox().filter(event => !acked.has(event.id)))
  }
}
