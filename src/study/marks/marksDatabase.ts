import type { DBSchema } from 'idb'
import { sharedDatabase } from '@/core/storage/sharedDatabase'
import type { OutboxEvent } from '../data/records/outboxEvent'
import type { PageMark } from './pageMark'

interface MarksSchema extends DBSchema {
  marks: { key: string; value: PageMark; indexes: { 'by-book': string } }
  outbox: { key: string; value: OutboxEvent; indexes: { createdAt: number } }
  /** Holds a cursor for each book, from which the next pull of the server's changes continues. */
  meta: { key: string; value: { key: `cursor:${string}`; value: string } }
}

export const openMarksDatabase = sharedDatabase<MarksSchema>('velmor-marks', {
  version: 1,
  upgrade(database) {
    const missing = (name: 'marks' | 'outbox' | 'meta') => !database.objectStoreNames.contains(name)
    if (missing('marks')) database.createObjectStore('marks', { keyPath: 'id' }).createIndex('by-book', 'bookId')
    if (missing('outbox')) database.createObjectStore('outbox', { keyPath: 'id' }).createIndex('createdAt', 'createdAt')
    if (missing('meta')) database.createObjectStore('meta', { keyPath: 'key' })
  },
}).open
