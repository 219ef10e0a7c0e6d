import type { DBSchema, IDBPDatabase } from 'idb'
import { openDatabase } from '@/core/storage/databases'
import type { OutboxEvent } from '../data/records/outboxEvent'
import type { PageMark } from './pageMark'

interface MarksSchema extends DBSchema {
  marks: { key: string; value: PageMark; indexes: { 'by-book': string } }
  outbox: { key: string; value: OutboxEvent; indexes: { createdAt: number } }
  /** How far the marks of a book have been read from the server. */
  meta: { key: string; value: { key: `cursor:${string}`; value: string } }
}

let opening: Promise<IDBPDatabase<MarksSchema>> | undefined

/** Fails for the rest of the page once it has failed. */
export function openMarksDatabase() {
  opening ??= openDatabase<MarksSchema>('velmor-marks', {
    version: 1,
    upgrade(database) {
      const missing = (name: 'marks' | 'outbox' | 'meta') => !database.objectStoreNames.contains(name)
      if (missing('marks')) database.createObjectStore('marks', { keyPath: 'id' }).createIndex('by-book', 'bookId')
      if (missing('outbox'))
        database.createObjectStore('outbox', { keyPath: 'id' }).createIndex('createdAt', 'createdAt')
      if (missing('meta')) database.createObjectStore('meta', { keyPath: 'key' })
    },
    onClosed() {
      opening = undefined
    },
  })
  return opening
}
