import type { DBSchema } from 'idb'
import { registerFirstWipeHook } from '@/core/owner/wipe'
import { createOverflow } from '@/core/storage/overflow'
import { sharedDatabase } from '@/core/storage/sharedDatabase'
import type { OutboxEvent } from '../data/records/outboxEvent'
import type { PageMark } from './pageMark'

interface MarksSchema extends DBSchema {
  marks: { key: string; value: PageMark; indexes: { 'by-book': string } }
  outbox: { key: string; value: OutboxEvent; indexes: { createdAt: number } }
  /**
   * Holds a cursor for each book, from which the next pull of the server's changes continues. `hasMore` says that the
   * server had more of them at that time.
   */
  meta: { key: string; value: { key: `cursor:${string}`; value: string; hasMore?: boolean } }
}

const marksDatabase = sharedDatabase<MarksSchema>('velmor-marks', {
  version: 1,
  upgrade(database) {
    const missing = (name: 'marks' | 'outbox' | 'meta') => !database.objectStoreNames.contains(name)
    if (missing('marks')) database.createObjectStore('marks', { keyPath: 'id' }).createIndex('by-book', 'bookId')
    if (missing('outbox')) database.createObjectStore('outbox', { keyPath: 'id' }).createIndex('createdAt', 'createdAt')
    if (missing('meta')) database.createObjectStore('meta', { keyPath: 'key' })
  },
})

const overflow = createOverflow<MarksSchema>(
  'study.reader.spare-row.',
  ['marks', 'outbox', 'meta'],
  marksDatabase.call,
  'meta',
)
registerFirstWipeHook(scopes => scopes.has('reader') && overflow.close())

/**
 * Does the work in one transaction and returns its result after the commit. If anything fails, nothing is changed. A full
 * device keeps marks too.
 */
export const callMarksDatabase = overflow.call

export const countMarksOutbox = () =>
  callMarksDatabase(['outbox'], 'readonly', transaction => transaction.objectStore('outbox').count())
