import { z } from 'zod'
import { collectionBookIds } from '@/books/store/collections'
import { apiFetch } from '@/core/api/apiFetch'
import { isOwnerSignedIn, whenSessionClaimed } from '@/core/owner/accountOwner'
import { marksArrival } from './marksArrival'
import { callMarksDatabase, countMarksOutbox, subscribeMarksOverflow } from './marksDatabase'
import { announceMarksChange, subscribeMarks } from './marksStore'
import { type MarkKind, markKindLabels, type PageMark } from './pageMark'

// This module syncs the marks with the server. A failure ends a sync silently and loses nothing: unsent events stay in
// the outbox and the cursor stays where it was, so the next sync continues from there.

// Sending

const batchSize = 20
const batchLimit = 50

const ackSchema = z.object({ acked_event_ids: z.array(z.string()) })

let flushing: Promise<void> | null = null

export function flushMarksOutbox(): Promise<void> {
  flushing ??= sendMarks()
    .catch(() => {})
    .finally(() => {
      flushing = null
    })
  return flushing
}

// A full device may not have been able to read what was unsent.
subscribeMarksOverflow(() => void flushMarksOutbox())

async function sendMarks() {
  await whenSessionClaimed()
  for (let round = 0; round < batchLimit && isOwnerSignedIn(); round++) {
    const events = await callMarksDatabase(['outbox'], 'readonly', transaction =>
      transaction.objectStore('outbox').index('createdAt').getAll(null, batchSize),
    )
    if (!events.length) return
    const answer = await apiFetch('/api/v1/study/sync', {
      method: 'POST',
      body: { events: events.map(({ createdAt, ...event }) => event) },
    })
    const { acked_event_ids: ids } = ackSchema.parse(answer)
    if (!ids.length) return
    await callMarksDatabase(['outbox'], 'readwrite', transaction =>
      Promise.all(ids.map(id => transaction.objectStore('outbox').delete(id))),
    )
  }
}

/** Tries once more to send the outbox, and returns how many changes to marks are still unsent. */
export async function countUnsentMarks(): Promise<number> {
  await flushMarksOutbox()
  return countMarksOutbox()
}

// Receiving

/** A broken server could go on for ever, so it is asked only so often for what it has sent already. */
const repeatLimit = 20

const instant = z
  .string()
  .transform(text => Date.parse(text))
  .pipe(z.number())

const marksPageSchema = z.object({
  items: z.array(
    z.object({
      id: z.string(),
      resource_id: z.string().nullish(),
      page: z.number(),
      kind: z.string(),
      color: z.string(),
      geometry: z.record(z.string(), z.unknown()),
      quote: z.string(),
      contents: z.string(),
      created_at: instant,
      client_updated_at: instant,
    }),
  ),
  tombstones: z.array(z.string()),
  cursor: z.string().nullable(),
  has_more: z.boolean(),
})
type MarksPage = z.output<typeof marksPageSchema>

const pulls = new Map<string, Promise<boolean>>()

/** Sends the outbox, then pulls the changes of other devices. Returns true if that changed any marks on this device. */
export async function syncBookMarks(bookRef: string): Promise<boolean> {
  const books = collectionBookIds(bookRef)
  await Promise.all(books.map(lookUpArrival))
  await flushMarksOutbox()
  const changes = await Promise.all(books.map(pullOnce))
  return changes.includes(true)
}

const cursorKeyOf = (bookRef: string) => `cursor:${bookRef}` as const

const readCursor = (bookRef: string) =>
  callMarksDatabase(['meta'], 'readonly', transaction => transaction.objectStore('meta').get(cursorKeyOf(bookRef)))

/** A book has a cursor once its marks have been pulled. If the pull was cut off, the cursor says so. */
async function lookUpArrival(bookRef: string) {
  if (marksArrival.getState()[bookRef]) return
  const cursor = await readCursor(bookRef).catch(() => undefined)
  marksArrival.setState({ [bookRef]: !cursor || cursor.hasMore ? 'coming' : 'here' })
}

function pullOnce(bookRef: string) {
  const running = pulls.get(bookRef)
  if (running) return running
  const pull = pullBookMarks(bookRef).finally(() => pulls.delete(bookRef))
  pulls.set(bookRef, pull)
  return pull
}

async function pullBookMarks(bookRef: string): Promise<boolean> {
  const received = new Set<string>()
  let isChanged = false
  try {
    let cursor = (await readCursor(bookRef))?.value
    let settled = cursor ?? ''
    let hasSkipped = false
    let hasMore = true
    let repeats = 0
    while (hasMore) {
      if (repeats === repeatLimit) throw new Error('The server sends the same marks again and again')
      const answer = await fetchMarksPage(bookRef, cursor)
      if (!isOwnerSignedIn()) return isChanged
      const known = received.size
      for (const id of answer ? [...answer.tombstones, ...answer.items.map(item => item.id)] : []) received.add(id)
      if (received.size === known) repeats++
      if (!answer) continue
      hasMore = answer.has_more
      const merged = await mergePulledMarks(bookRef, answer)
      isChanged ||= merged.isChanged
      cursor = answer.cursor ?? cursor
      // The server may prefer a skipped change to this device's unsent one, and would not report it a second time. So
      // the stored cursor stays before it until the outbox has been sent.
      hasSkipped ||= merged.hasSkipped
      // A book without marks has no cursor to send. An empty one remembers that this is known.
      if (!hasSkipped) settled = cursor ?? ''
      await callMarksDatabase(['meta'], 'readwrite', transaction =>
        transaction.objectStore('meta').put({ key: cursorKeyOf(bookRef), value: settled, ...(hasMore && { hasMore }) }),
      )
      marksArrival.setState({ [bookRef]: hasMore ? 'coming' : 'here' })
    }
  } catch {
    if (marksArrival.getState()[bookRef] !== 'here') marksArrival.setState({ [bookRef]: 'failed' })
  }
  return isChanged
}

/** Returns null if the answer can't be used, because the student has changed marks in the meantime. */
async function fetchMarksPage(bookRef: string, cursor: string | undefined): Promise<MarksPage | null> {
  const path = `/api/v1/study/books/${encodeURIComponent(bookRef)}/annotations`
  let hasChangedMeanwhile = false
  const stopWatching = subscribeMarks(changed => {
    hasChangedMeanwhile ||= changed === bookRef
  })
  const answer = marksPageSchema.parse(
    await apiFetch(cursor ? `${path}?since=${encodeURIComponent(cursor)}` : path).finally(stopWatching),
  )
  // A tombstone has no date. It could remove a mark that an undo has brought back since the request left.
  return hasChangedMeanwhile && answer.tombstones.length ? null : answer
}

/**
 * Applies one page of the server's changes. A mark that still has an event in the outbox is skipped, so that an unsent
 * edit is never overwritten.
 */
async function mergePulledMarks(bookRef: string, { items, tombstones }: MarksPage) {
  if (!items.length && !tombstones.length) return { isChanged: false, hasSkipped: false }
  const merged = await callMarksDatabase(['marks', 'outbox'], 'readwrite', async transaction => {
    const marks = transaction.objectStore('marks')
    const unsent = new Set((await transaction.objectStore('outbox').getAll()).map(event => event.entity_id))
    const settled = async (id: string) => (unsent.has(id) ? null : { known: await marks.get(id) })

    const changes = await Promise.all([
      ...tombstones.map(async id => {
        if (!(await settled(id))?.known) return false
        await marks.delete(id)
        return true
      }),
      ...items.map(async item => {
        const mark = markOf(item, bookRef)
        const local = mark && (await settled(mark.id))
        if (!local || (local.known && local.known.updatedAt >= mark.updatedAt)) return false
        await marks.put(mark)
        return true
      }),
    ])
    const hasSkipped = [...tombstones, ...items.map(({ id }) => id)].some(id => unsent.has(id))
    return { isChanged: changes.includes(true), hasSkipped }
  })
  if (merged.isChanged) announceMarksChange(bookRef)
  return merged
}

/** Returns null for an unknown kind of mark, which a later version of the app may have created. */
function markOf(item: MarksPage['items'][number], bookId: string): PageMark | null {
  const { resource_id, created_at, client_updated_at, ...mark } = item
  if (!Object.hasOwn(markKindLabels, mark.kind)) return null
  return {
    ...mark,
    kind: mark.kind as MarkKind,
    bookId,
    resourceId: resource_id ?? null,
    createdAt: created_at,
    updatedAt: client_updated_at,
  }
}
