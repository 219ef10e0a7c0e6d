import type { DBSchema } from 'idb'
import { registerFirstWipeHook } from '@/core/owner/wipe'
import { createOverflow } from '@/core/storage/overflow'
import { sharedDatabase } from '@/core/storage/sharedDatabase'
import { createStores, type Layout } from '@/core/storage/storeLayout'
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

const layout: Layout<MarksSchema> = {
  marks: { keyPath: 'id', indexes: { 'by-book': 'bookId' } },
  outbox: { keyPath: 'id', indexes: { createdAt: 'createdAt' } },
  meta: { keyPath: 'key' },
}

const marksDatabase = sharedDatabase<MarksSchema>('velmor-marks', {
  version: 1,
  upgrade: database => createStores(database, layout),
})

const overflow = createOverflow<MarksSchema>('study.reader.spare-row.', layout, marksDatabase.call, 'meta')
registerFirstWipeHook(scopes => scopes.has('reader') && overflow.close())

/**
 * Does the work in one transaction and returns its result after the commit. If anything fails, nothing is changed. A full
 * device keeps marks too.
 */
export const callMarksDatabase = overflow.call

/** Calls the listener when a full device begins to keep marks beside the database, and when there is room again. */
export const subscribeMarksOverflow = overflow.subscribe

export const countMarksOutbox = () =>
  callMarksDatabase(['outbox'], 'readonly', transaction => transaction.objectStore('outbox').count())
