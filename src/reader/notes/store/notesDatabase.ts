import type { DBSchema } from 'idb'
import { sharedDatabase } from '@/core/storage/sharedDatabase'
import type { StoredNote } from './legacyNote'
import type { NoteAsset } from './studyNote'

interface NotesSchema extends DBSchema {
  notes: { key: string; value: StoredNote; indexes: { 'by-book': string } }
  /** A slice of a recording also has the time that the recording had run by then. */
  assets: { key: string; value: NoteAsset & { elapsedMs?: number } }
}

export const notesDatabase = sharedDatabase<NotesSchema>('orvane-reader', {
  version: 1,
  upgrade(database) {
    const stores = database.objectStoreNames
    if (!stores.contains('notes'))
      database.createObjectStore('notes', { keyPath: 'id' }).createIndex('by-book', 'bookId')
    if (!stores.contains('assets')) database.createObjectStore('assets', { keyPath: 'id' })
  },
})
