import { readStored, removeStored, storedKeys, writeStored } from '@/core/storage/localStore'
import { collectionBookIds, memberBookOf } from './collections'
import { countsDiff, largestCounts, withCounts } from './countMaps'
import { queueReadingProgress } from './readingOutbox'
import { pageCountsSchema, type ReadCounts, roundsSchema } from './readingRecords'
import { notifyCountsChange } from './readingVersion'

// How often each page was read and how many rounds of each lesson are finished, as the device keeps them. All windows
// write here, so a change names only what changed and is laid over what is stored at that moment.

const pagesPrefix = 'study.pages.'
const roundsPrefix = 'study.rounds.'
const pagesKey = (bookId: string, volume: string) => `${pagesPrefix}${bookId}${volume && `@${volume}`}`

/** The counts that stand under exactly this volume; those of a book without volumes under ''. */
export const readVolumeCounts = (bookId: string, volume: string): ReadCounts =>
  readStored(pagesKey(bookId, volume), pageCountsSchema) ?? {}

export const readBookRounds = (bookId: string): ReadCounts => readStored(roundsPrefix + bookId, roundsSchema) ?? {}

function storeCounts(key: string, counts: ReadCounts) {
  if (Object.keys(counts).length) writeStored(key, counts)
  else removeStored(key)
}
export const storeVolumeCounts = (bookId: string, volume: string, counts: ReadCounts) =>
  storeCounts(pagesKey(bookId, volume), counts)
export const storeBookRounds = (bookId: string, rounds: ReadCounts) => storeCounts(roundsPrefix + bookId, rounds)

export const storedRoundsBooks = () => storedKeys(roundsPrefix).map(key => key.slice(roundsPrefix.length))

/** All volumes with counts, as pairs of book and volume. */
export const storedVolumes = (): [bookId: string, volume: string][] =>
  storedKeys(pagesPrefix).map(key => {
    const [bookId = '', ...volume] = key.slice(pagesPrefix.length).split('@')
    return [bookId, volume.join('@')]
  })

type VolumeId = string | null | undefined

/**
 * Where counts of a volume may stand, the place where they belong first. The others are from before the catalogue gave
 * the book volumes, or from before it made the volume a book of its own.
 */
function placesOf(bookId: string, volume: string, firstVolume: VolumeId): [bookId: string, volume: string][] {
  if (!volume) return [[bookId, '']]
  const own: [string, string][] = [[bookId, volume]]
  if (volume === firstVolume) own.push([bookId, ''])
  const member = memberBookOf(bookId, volume)
  return member ? [[member, volume], [member, ''], ...own] : own
}

export function readPageCounts(bookId: string, volumeId?: VolumeId, firstVolume?: VolumeId): ReadCounts {
  if (!bookId) return {}
  const places = placesOf(bookId, volumeId ?? '', firstVolume)
  return largestCounts(places.map(place => readVolumeCounts(...place)))
}

/**
 * Takes the new counts of the pages that changed, 0 for a page no longer read, and queues them for the server. `adds` is
 * true if the student read these pages once more, whatever other devices have counted.
 */
export function savePageCounts(
  bookId: string,
  changes: ReadCounts,
  volumeId?: VolumeId,
  firstVolume?: VolumeId,
  adds = false,
) {
  if (!bookId || !Object.keys(changes).length) return
  const known = readPageCounts(bookId, volumeId, firstVolume)
  const [own, ...formerPlaces] = placesOf(bookId, volumeId ?? '', firstVolume)
  // Every device moves the counts from a former place, so that must not add anything.
  storeAndQueue(own!, known)
  storeAndQueue(own!, withCounts(known, changes), adds)
  for (const place of formerPlaces) storeAndQueue(place, {})
  notifyCountsChange()
}

function storeAndQueue(place: [bookId: string, volume: string], counts: ReadCounts, adds = false) {
  const before = readVolumeCounts(...place)
  const pages = countsDiff(before, counts)
  if (!Object.keys(pages).length) return
  storeVolumeCounts(...place, counts)
  queueReadingProgress(...place, { pages, before, adds })
}

export const readRounds = (bookId: string): ReadCounts =>
  bookId ? largestCounts(collectionBookIds(bookId).map(readBookRounds)) : {}

/** Takes the new rounds of the lessons that changed, 0 for none, each for the book that owns the lesson. */
export function saveRounds(bookId: string, changes: ReadCounts, ownerOf?: (lessonId: string) => string) {
  if (!bookId || !Object.keys(changes).length) return
  for (const id of collectionBookIds(bookId)) {
    const own = Object.entries(changes).flatMap(([lesson, rounds]): [string, number][] => {
      if ((ownerOf?.(lesson) || bookId) === id) return [[lesson, rounds]]
      // What a collection kept of its members' lessons would hide a lower number.
      return id === bookId ? [[lesson, 0]] : []
    })
    const before = readBookRounds(id)
    const after = withCounts(before, Object.fromEntries(own))
    if (after === before) continue
    storeBookRounds(id, after)
    queueReadingProgress(id, '', { rounds: countsDiff(before, after), before })
  }
  notifyCountsChange()
}
