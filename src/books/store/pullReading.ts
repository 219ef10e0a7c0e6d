import { z } from 'zod'
import { apiFetch } from '@/core/api/apiFetch'
import { getAccountOwner, isOwnerSignedIn, whenSessionClaimed } from '@/core/owner/accountOwner'
import { readText } from '@/core/storage/localStore'
import { countOf, countsDiff, pickCounts, withCounts } from './countMaps'
import { readBookRounds, readVolumeCounts, storeBookRounds, storedVolumes, storeVolumeCounts } from './pageCounts'
import { mergeServerPosition } from './positions'
import { lastAckKey, loadReadingOutbox, type ReadingProgressEvent, saveReadingOutbox } from './readingOutbox'
import { pageCountsSchema, positionChangeSchema, type ReadCounts, roundsSchema } from './readingRecords'
import { notifyCountsChange } from './readingVersion'

/** The whole record as the server has it. */
const readingSnapshotSchema = z.object({
  books: z.array(
    z.object({
      book_ref: z.string(),
      volumes: z.record(z.string(), pageCountsSchema),
      rounds: roundsSchema,
      position: positionChangeSchema.extend({ at: z.string() }).nullish(),
    }),
  ),
})
type BookReading = z.output<typeof readingSnapshotSchema>['books'][number]

/** Takes over what other devices did. True when anything on this device changed by it. */
export async function pullReading(): Promise<boolean> {
  await whenSessionClaimed()
  const owner = getAccountOwner()
  const isStillTheirs = () => isOwnerSignedIn() && getAccountOwner() === owner
  let lastAck: string | null
  let books: BookReading[]
  do {
    if (!isStillTheirs()) return false
    lastAck = readText(lastAckKey)
    books = readingSnapshotSchema.parse(await apiFetch('/api/v1/study/reading')).books
    // Meanwhile another window may have sent a change that this answer lacks and the outbox no longer holds.
  } while (readText(lastAckKey) !== lastAck)
  // The student may have signed out while the answer was under way.
  if (!isStillTheirs()) return false

  const changed = books.map(mergeBook).includes(true)
  if (changed) notifyCountsChange()
  return changed
}

/** The server's copy counts, but for what it has not heard of yet. */
function mergeBook({ book_ref: bookId, volumes, rounds, position }: BookReading): boolean {
  const outbox = loadReadingOutbox()
  const unsent = outbox.filter(({ payload }) => payload.book_ref === bookId)
  const pages = new Map<string, ReadCounts>(Object.entries(volumes))
  for (const [id, volume] of storedVolumes()) if (id === bookId && !pages.has(volume)) pages.set(volume, {})
  let lessons: ReadCounts = rounds
  for (const event of unsent) {
    const { volume } = event.payload
    const known = { pages: pages.get(volume) ?? {}, rounds: lessons }
    layEvent(event, known)
    pages.set(volume, withCounts(known.pages, event.payload.pages))
    lessons = withCounts(lessons, event.payload.rounds)
  }
  if (unsent.length) saveReadingOutbox(outbox)

  let changed = false
  for (const [volume, counts] of pages) {
    if (isSame(readVolumeCounts(bookId, volume), counts)) continue
    storeVolumeCounts(bookId, volume, counts)
    changed = true
  }
  if (!isSame(readBookRounds(bookId), lessons)) {
    storeBookRounds(bookId, lessons)
    changed = true
  }

  const hasUnsentPosition = unsent.some(({ payload }) => payload.position)
  return (position && !hasUnsentPosition && mergeServerPosition(bookId, position)) || changed
}

const isSame = (a: ReadCounts, b: ReadCounts) => !Object.keys(countsDiff(a, b)).length

/** Makes the event say what its change comes to on top of the counts that are known by now. */
function layEvent(event: ReadingProgressEvent, known: { pages: ReadCounts; rounds: ReadCounts }) {
  const { payload, before, adds } = event
  if (!before) return
  const pages = layCounts(known.pages, before.pages, payload.pages, adds)
  // A finished round is finished on all devices, so rounds are never added up.
  const rounds = layCounts(known.rounds, before.rounds, payload.rounds)
  event.payload = { ...payload, pages, rounds }
  event.before = { pages: pickCounts(known.pages, pages), rounds: pickCounts(known.rounds, rounds) }
}

/**
 * What the counts become when this device's change from `before` to `after` is laid over them. Another device may have
 * counted too, so reading never lowers a count. If it `adds`, it counts on top.
 */
const layCounts = (counts: ReadCounts, before: ReadCounts, after: ReadCounts, adds = false) =>
  Object.fromEntries(
    Object.entries(after).map(([key, count]) => {
      const [from, known] = [countOf(before, key), countOf(counts, key)]
      if (count === from) return [key, known]
      if (count < from) return [key, Math.min(known, count)]
      return [key, adds ? known + count - from : Math.max(known, count)]
    }),
  )
