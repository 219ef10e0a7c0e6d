import { useEffect } from 'react'
import { readText, writeText } from '@/core/storage/localStore'
import { readBookRounds, readVolumeCounts, storedRoundsBooks, storedVolumes } from './pageCounts'
import { positionPayload, readStoredPosition, storedPositionBooks } from './positions'
import { pullReading } from './pullReading'
import { flushReadingOutbox, queueReadingProgress, runReadingSerially } from './readingOutbox'
import { sendReadingOutbox } from './sendReading'

/** True once the server has answered since the start. Before that, a new device takes every book for an unread one. */
let isHeard = false

/** Sends what waits, then takes over what other devices did. True when anything on this device changed by it. */
export const syncReading = (): Promise<boolean> =>
  runReadingSerially(async () => {
    const isSentChanged = await sendReadingOutbox()
    const isChanged = (await pullReading()) || isSentChanged
    isHeard = true
    return isChanged
  }).catch(() => false)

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

const askAgainMs = 30_000

/** Keeps the reading record in step with the server. Mounted once, by the root screen. */
export function useReadingSync() {
  useEffect(() => {
    seedReadingOutbox()
    syncReading()
    const askAgain = setInterval(() => {
      if (isHeard) clearInterval(askAgain)
      else if (!document.hidden) syncReading()
    }, askAgainMs)
    const flushWhenVisible = () => {
      if (!document.hidden) flushReadingOutbox()
    }
    window.addEventListener('online', flushReadingOutbox)
    document.addEventListener('visibilitychange', flushWhenVisible)
    return () => {
      clearInterval(askAgain)
      window.removeEventListener('online', flushReadingOutbox)
      document.removeEventListener('visibilitychange', flushWhenVisible)
    }
  }, [])
}
