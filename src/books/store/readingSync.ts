import { useEffect } from 'react'
import { apiFetch } from '@/core/api/apiFetch'
import { getAccountOwner, isOwnerSignedIn, whenSessionClaimed } from '@/core/owner/accountOwner'
import { readText, writeText } from '@/core/storage/localStore'
import {
  readBookRounds,
  readVolumeCounts,
  storeBookRounds,
  storedRoundsBooks,
  storedVolumes,
  storeVolumeCounts,
} from './pageCounts'
import { mergeServerPosition, positionPayload, readStoredPosition, storedPositionBooks } from './positions'
import { countsDiff, withCounts } from './readCounts'
import {
  flushReadingOutbox,
  lastAckKey,
  loadReadingOutbox,
  queueReadingProgress,
  runReadingSerially,
  sendReadingOutbox,
} from './readingOutbox'
import { type BookReading, type ReadCounts, readingSnapshotSchema } from './readingRecords'
import { notifyCountsChange } from './readingVersion'

/** Sends what waits, then takes over what other devices did. True when anything on this device changed by it. */
export const syncReading = (): Promise<boolean> =>
  runReadingSerially(async () => {
    await sendReadingOutbox()
    return pullReading()
  }).catch(() => false)

async function pullReading(): Promise<boolean> {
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
  const unsent = loadReadingOutbox().flatMap(({ payload }) => (payload.book_ref === bookId ? [payload] : []))
  const onDevice = storedVolumes().flatMap(([id, volume]) => (id === bookId ? [volume] : []))
  let changed = false

  for (const volume of new Set([...Object.keys(volumes), ...unsent.map(change => change.volume), ...onDevice])) {
    const merged = unsent
      .filter(change => change.volume === volume)
      .reduce((counts, change) => withCounts(counts, change.pages), volumes[volume] ?? ({} as ReadCounts))
    if (isSame(readVolumeCounts(bookId, volume), merged)) continue
    storeVolumeCounts(bookId, volume, merged)
    changed = true
  }
  const mergedRounds = unsent.reduce((counts, change) => withCounts(counts, change.rounds), rounds as ReadCounts)
  if (!isSame(readBookRounds(bookId), mergedRounds)) {
    storeBookRounds(bookId, mergedRounds)
    changed = true
  }

  const hasUnsentPosition = unsent.some(change => change.position)
  return (position && !hasUnsentPosition && mergeServerPosition(bookId, position)) || changed
}

const isSame = (a: ReadCounts, b: ReadCounts) => !Object.keys(countsDiff(a, b)).length

/** Older than anything that was recorded with its own time. */
const beforeRecords = '2020-01-01T00:00:00.000Z'

/** Queues what the device kept before there was an outbox. */
function seedReadingOutbox() {
  seedOnce('study.reading.seeded:v1', () => {
    const rounds = storedRoundsBooks().map(bookId =>
      queueReadingProgress(bookId, '', { rounds: readBookRounds(bookId) }, beforeRecords),
    )
    const pages = storedVolumes().map(([bookId, volume]) =>
      queueReadingProgress(bookId, volume, { pages: readVolumeCounts(bookId, volume) }, beforeRecords),
    )
    return [...rounds, ...pages]
  })
  seedOnce('study.reading.positions-seeded:v1', () => {
    return storedPositionBooks().map(bookId => {
      const position = readStoredPosition(bookId)
      if (!position) return true
      const volume = position.resourceId ?? ''
      const at = position.at === undefined ? beforeRecords : new Date(position.at).toISOString()
      return queueReadingProgress(bookId, volume, { position: positionPayload(position, volume) }, at)
    })
  })
}

/** Runs again at the next start when the device could not keep all of it. */
function seedOnce(flag: string, seed: () => boolean[]) {
  if (readText(flag) !== '1' && !seed().includes(false)) writeText(flag, '1')
}

/** Keeps the reading record in step with the server. Mounted once, by the root screen. */
export function useReadingSync() {
  useEffect(() => {
    seedReadingOutbox()
    syncReading()
    const flushWhenVisible = () => {
      if (!document.hidden) flushReadingOutbox()
    }
    window.addEventListener('online', flushReadingOutbox)
    document.addEventListener('visibilitychange', flushWhenVisible)
    return () => {
      window.removeEventListener('online', flushReadingOutbox)
      document.removeEventListener('visibilitychange', flushWhenVisible)
    }
  }, [])
}
