import type { DBSchema } from 'idb'
import { z } from 'zod'
import { lenientNumber } from '@/core/records/lenientFields'
import { validItems } from '@/core/records/validItems'
import { sharedDatabase } from '@/core/storage/sharedDatabase'
import { type FocusTrack, focusTrackSchema } from '../tracks/trackRecords'

const savedTrackSchema = z.object({
  id: z.string(),
  /** The track as it was last seen. Marks belong to a student, and the device may change hands. */
  track: focusTrackSchema.transform(withoutMark),
  bytes: lenientNumber,
  savedAt: lenientNumber,
})
export type SavedTrack = z.infer<typeof savedTrackSchema>

export function withoutMark(track: FocusTrack): FocusTrack {
  return { ...track, favorite: false }
}

interface MusicSchema extends DBSchema {
  tracks: { key: string; value: SavedTrack }
  /** The audio files, by track id. Android's player keeps its files itself. */
  files: { key: string; value: Blob }
}

const { attempt } = sharedDatabase<MusicSchema>('velmor-focus-music', {
  version: 1,
  upgrade(database) {
    const { objectStoreNames } = database
    if (!objectStoreNames.contains('tracks')) database.createObjectStore('tracks', { keyPath: 'id' })
    if (!objectStoreNames.contains('files')) database.createObjectStore('files')
  },
})

/** Returns the valid records, oldest first, or null if they can't be read. */
export async function listSavedTracks(): Promise<SavedTrack[] | null> {
  const stored = await attempt(database => database.getAll('tracks'))
  return stored && validItems(savedTrackSchema, stored).sort((one, other) => one.savedAt - other.savedAt)
}

export const readTrackFile = (id: string) => attempt(database => database.get('files', id))

/** Returns true if all records, and the file of a single one, were written. */
export async function writeSavedTracks(records: SavedTrack[], file?: Blob): Promise<boolean> {
  const written = await attempt(async database => {
    const transaction = database.transaction(['tracks', 'files'], 'readwrite')
    const writes = records.map(record => transaction.objectStore('tracks').put(record))
    const fileWrites = file ? records.map(({ id }) => transaction.objectStore('files').put(file, id)) : []
    await Promise.all([...writes, ...fileWrites, transaction.done])
    return true
  })
  return written !== null
}

export async function deleteSavedTracks(ids: string[]) {
  await attempt(async database => {
    const transaction = database.transaction(['tracks', 'files'], 'readwrite')
    const deletions = ids.flatMap(id => [
      transaction.objectStore('tracks').delete(id),
      transaction.objectStore('files').delete(id),
    ])
    await Promise.all([...deletions, transaction.done])
  })
}
