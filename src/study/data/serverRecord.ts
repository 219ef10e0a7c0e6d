import { applyBootstrap } from '@/study/data/merge'
import { setNativeTimerState } from '@/study/data/nativeTimer'
import type { StudyBootstrap } from '@/study/data/records'
import type { OfflineSnapshot } from '@/study/data/studyDatabase'
import { useStudyStore } from '@/study/data/studyStore'
import { setFocusRules } from '@/study/data/timerActions'

// Brings the server's study record into this window, and only when something in it has changed.

export function applyServerSnapshot(snapshot: OfflineSnapshot | null) {
  if (!snapshot) return
  useStudyStore.getState().replaceOffline(snapshot)
  // The store's timer, for it may be newer than the one just read.
  if (snapshot.timer) void setNativeTimerState(useStudyStore.getState().timer)
}

const volatileFields = ['server_time', 'elapsed_seconds', 'focus_seconds']

/** For JSON.stringify: leaves out what changes although nothing has happened. */
export const dropVolatileFields = (name: string, value: unknown) => (volatileFields.includes(name) ? undefined : value)

let mergedRecord: StudyBootstrap | undefined
/** When the server made the record that the last sync merged. */
let syncedAt = ''

/** The answer of a sync is merged with its events; it then comes by once more, through the cache. */
export function noteSyncedRecord(record: StudyBootstrap) {
  syncedAt = record.server_time
}

/** The cache keeps the parts in which two records are equal, so only those that changed are looked into. */
function isMerged(record: StudyBootstrap) {
  const textOf = (part: object) => JSON.stringify(part, dropVolatileFields)
  return Object.entries(record).every(([name, value]) => {
    const known = mergedRecord?.[name as keyof StudyBootstrap]
    return value === known || textOf({ [name]: value }) === textOf({ [name]: known })
  })
}

/** Takes over what an answer of the server changes. A hidden window leaves that to when it is seen again. */
export async function mergeServerRecord(record: StudyBootstrap | undefined) {
  if (!record || document.hidden) return
  setFocusRules(record.focus_rules)
  if (record.server_time === syncedAt) mergedRecord = record
  if (isMerged(record)) return
  const snapshot = await applyBootstrap(record)
  // Another window may have held the database; the same answer is then merged when it next comes.
  if (snapshot) mergedRecord = record
  applyServerSnapshot(snapshot)
}
