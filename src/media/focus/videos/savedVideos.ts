import type { DBSchema } from 'idb'
import { z } from 'zod'
import { lenientNumber } from '@/core/records/lenientFields'
import { validItems } from '@/core/records/validItems'
import { sharedDatabase } from '@/core/storage/sharedDatabase'
import { type FocusVideo, focusVideoSchema } from './videoRecords'

const savedVideoSchema = z.object({
  id: z.string(),
  /** The video as the catalogue had it when its download was requested. */
  video: focusVideoSchema,
  bytes: lenientNumber,
  savedAt: lenientNumber,
})
export type SavedVideo = z.infer<typeof savedVideoSchema>

interface VideoSchema extends DBSchema {
  videos: { key: string; value: SavedVideo }
  /** The videos by their ids, and their posters. */
  files: { key: string; value: Blob }
}

const posterKey = (id: string) => `${id}:poster`

const { attempt } = sharedDatabase<VideoSchema>('velmor-focus-video', {
  version: 1,
  upgrade(database) {
    const { objectStoreNames } = database
    if (!objectStoreNames.contains('videos')) database.createObjectStore('videos', { keyPath: 'id' })
    if (!objectStoreNames.contains('files')) database.createObjectStore('files')
  },
})

/** Returns the valid records, or null if they can't be read. */
export async function listSavedVideos(): Promise<SavedVideo[] | null> {
  const stored = await attempt(database => database.getAll('videos'))
  return stored && validItems(savedVideoSchema, stored)
}

/** Returns the new record, or null if the device did not take it. */
export const saveVideoCopy = (video: FocusVideo, file: Blob, poster: Blob | null): Promise<SavedVideo | null> =>
  attempt(async database => {
    const { id } = video
    const record = { id, video, bytes: file.size, savedAt: Date.now() }
    const transaction = database.transaction(['videos', 'files'], 'readwrite')
    const files = transaction.objectStore('files')
    await Promise.all([
      transaction.objectStore('videos').put(record),
      files.put(file, id),
      poster && files.put(poster, posterKey(id)),
      transaction.done,
    ])
    return record
  })

export const readVideoFile = (id: string) => attempt(database => database.get('files', id))

export const readVideoPoster = (id: string) => attempt(database => database.get('files', posterKey(id)))

export const deleteVideoCopy = (id: string) =>
  attempt(async database => {
    const transaction = database.transaction(['videos', 'files'], 'readwrite')
    const files = transaction.objectStore('files')
    await Promise.all([
      transaction.objectStore('videos').delete(id),
      files.delete(id),
      files.delete(posterKey(id)),
      transaction.done,
    ])
  })
