import type { DBSchema } from 'idb'
import { registerFirstWipeHook } from '@/core/owner/wipe'
import { createOverflow, type Transaction } from '@/core/storage/overflow'
import { sharedDatabase } from '@/core/storage/sharedDatabase'
import { createStores, type Layout } from '@/core/storage/storeLayout'
import type { OutboxEvent } from '../records/outboxEvent'
import type { StudyPreferences } from '../records/preferences'
import type { StudyRoutine, StudyTask } from '../records/tasks'
import type { FocusSession, TimerState } from '../records/timer'
import type { TakenChange } from '../sync/sharedRecords'

export interface StudySchema extends DBSchema {
  tasks: { key: string; value: StudyTask }
  sessions: { key: string; value: FocusSession }
  preferences: { key: string; value: StudyPreferences & { id: 'preferences' } }
  timer: { key: string; value: TimerState }
  outbox: { key: string; value: OutboxEvent; indexes: { createdAt: number } }
  /**
   * Its one record holds the routines, the `server_time` of the last merged reply, the id of the last merge, and what
   * this device has sent lately.
   */
  meta: {
    key: string
    value: { key: 'routines'; items: StudyRoutine[]; server_time?: string; merge?: string; sent?: TakenChange[] }
  }
}

export type StudyTransaction<Mode extends IDBTransactionMode = 'readwrite'> = Transaction<StudySchema, Mode>

const layout: Layout<StudySchema> = {
  tasks: { keyPath: 'id' },
  sessions: { keyPath: 'id' },
  preferences: { keyPath: 'id' },
  timer: { keyPath: 'id' },
  outbox: { keyPath: 'id', indexes: { createdAt: 'createdAt' } },
  meta: { keyPath: 'key' },
}

const studyDatabase = sharedDatabase<StudySchema>('orvane-study', {
  version: 1,
  upgrade: database => createStores(database, layout),
})

/** How long a call waits by default for another page to release the database. */
const waitLimitMs = 4000

const overflow = createOverflow<StudySchema>('study.spare-row.', layout, (stores, mode, work, limitMs = waitLimitMs) =>
  studyDatabase.call(stores, mode, work, limitMs),
)
registerFirstWipeHook(scopes => scopes.has('study') && overflow.close())

/**
 * Does the work in one transaction, as `sharedDatabase` describes it, and waits at most `limitMs` for other pages. A full
 * device takes changes too.
 */
export const callStudyDatabase = overflow.call

/** Tells whether the device has no room for some of the study data, which is then kept beside the database. */
export const studyOverflow = { isInUse: overflow.isInUse, isAlone: overflow.isAlone, subscribe: overflow.subscribe }
