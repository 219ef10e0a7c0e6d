import { z } from 'zod'
import { getStudyDeviceId } from '@/core/owner/deviceId'
import { randomId } from '@/core/randomId'
import { validItems } from '@/core/records/validItems'
import { createSerialQueue } from '@/core/serialQueue'
import { readStored, removeStored, writeStored } from '@/core/storage/localStore'
import { pickCounts } from './countMaps'
import { type PositionChange, type ReadCounts, type ReadingChange, readingChangeSchema } from './readingRecords'

// Changes of the reading record that the server has not acknowledged. All windows share the list on the device, so it
// is read afresh for each step.

const outboxKey = 'study.reading.outbox'
/** The last event that any window saw acknowledged. */
export const lastAckKey = 'study.reading.last-ack'

const eventSchema = z.object({
  id: z.string(),
  device_id: z.string(),
  type: z.literal('reading.progress'),
  entity_id: z.string(),
  occurred_at: z.string(),
  payload: readingChangeSchema,

  // The fields below are for this device only and are never sent.

  /** True for an event that takes no more changes, because it is being sent or has a time of its own. */
  sent: z.boolean().optional(),
  /**
   * The counts that this device has changed. Another device may have changed them too, so such an event is laid over the
   * server's counts and dated when it is sent. An event without this field is sent as it is, with its own time.
   */
  before: readingChangeSchema.pick({ pages: true, rounds: true }).optional().catch(undefined),
  /** True if the pages were read once more, which is added to what other devices have counted. */
  adds: z.boolean().optional(),
})
export type ReadingProgressEvent = z.output<typeof eventSchema>

export const loadReadingOutbox = () => validItems(eventSchema, readStored(outboxKey, z.array(z.unknown())) ?? [])

export function saveReadingOutbox(events: ReadingProgressEvent[]) {
  if (events.length) return writeStored(outboxKey, events)
  removeStored(outboxKey)
  return true
}

type Counts = Pick<ReadingChange, 'pages' | 'rounds'>

const isEmpty = (counts: ReadCounts) => !Object.keys(counts).length
const isSamePlace = (one: ReadingChange, other: ReadingChange) =>
  one.book_ref === other.book_ref && one.volume === other.volume
const overlay = (one: Counts, other: Counts): Counts => ({
  pages: { ...one.pages, ...other.pages },
  rounds: { ...one.rounds, ...other.rounds },
})

/** Returns what an event needs to be laid over the server's counts, or undefined if it is sent as it is. */
function layerOf(unsent: ReadingProgressEvent[], change: ReadingChange, known: ReadCounts, adds?: boolean) {
  const before: Counts = { pages: pickCounts(known, change.pages), rounds: pickCounts(known, change.rounds) }
  const changed = Object.entries({ ...change.pages, ...change.rounds })
  if (changed.some(([key, count]) => count >= (known[key] ?? 0))) return { before, adds }
  // Another device may have read the page after it was marked unread here, so the mark keeps its own time. But if it
  // takes back reading that is still to be sent, it has to be dated after that.
  const takenBack = unsent.findLast(
    event =>
      event.before &&
      isSamePlace(event.payload, change) &&
      changed.some(([key]) => key in event.payload.pages || key in event.payload.rounds),
  )
  return takenBack && { before, adds: takenBack.adds }
}

interface QueuedChange {
  pages?: ReadCounts
  rounds?: ReadCounts
  position?: PositionChange
  /** The counts on this device before the change. */
  before?: ReadCounts
  /** True if the pages were read once more. */
  adds?: boolean
}

const flushDelayMs = 3000
let flushTimer: ReturnType<typeof setTimeout> | undefined

/**
 * Queues a change for the server. `occurredAt` is for what happened earlier: such an event stays alone, because one
 * time counts for all that an event holds, and old reading must not pass for new. False when the device can't keep it.
 */
export function queueReadingProgress(
  bookId: string,
  volume: string,
  { pages = {}, rounds = {}, position, before, adds }: QueuedChange,
  occurredAt?: string,
): boolean {
  if (!bookId || (isEmpty(pages) && isEmpty(rounds) && !position)) return true
  const events = loadReadingOutbox()
  const payload = { book_ref: bookId, volume, pages, rounds, ...(position && { position }) }
  const layer = before && layerOf(events, payload, before, adds)
  const occurred_at = occurredAt ?? new Date().toISOString()

  // The reader changes counts and positions in turn. They are sent as separate events, because only counts may get a
  // new time.
  const last = events.findLast(event => Boolean(event.payload.position) === Boolean(position))
  const isOpen = last && !last.sent && !occurredAt && isSamePlace(last.payload, payload)
  if (isOpen && Boolean(last.before) === Boolean(layer) && Boolean(last.adds) === Boolean(layer?.adds)) {
    last.occurred_at = occurred_at
    last.payload = { ...payload, ...overlay(last.payload, payload) }
    if (last.before && layer) last.before = overlay(layer.before, last.before)
  } else {
    events.push({
      id: randomId(),
      device_id: getStudyDeviceId(),
      type: 'reading.progress',
      entity_id: `reading:${bookId}`.slice(0, 64),
      occurred_at,
      payload,
      ...layer,
      ...(occurredAt && { sent: true }),
    })
  }
  clearTimeout(flushTimer)
  flushTimer = setTimeout(flushReadingOutbox, flushDelayMs)
  return saveReadingOutbox(events)
}

/** Sends and pulls of reading progress run one after another, so that neither works on what the other is changing. */
export const runReadingSerially = createSerialQueue()

/** The first screen does without the code that sends. That code sets this when it is loaded. */
let sendOutbox: () => Promise<unknown> = async () => {}
export function setReadingSender(sender: () => Promise<unknown>) {
  sendOutbox = sender
}

/** Sends what waits; never fails. */
export const flushReadingOutbox = () => runReadingSerially(() => sendOutbox()).catch(() => {})
