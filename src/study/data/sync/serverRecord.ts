import { isOwnerSignedIn, whenSessionClaimed } from '@/core/owner/accountOwner'
import type { OfflineSnapshot } from '../device/deviceRecord'
import { loadOfflineState } from '../device/studyDatabase'
import { studyWriteQueue } from '../device/writeQueue'
import type { StudyBootstrap } from '../records/replies'
import { useStudyStore } from '../store/studyStore'
import { setNativeTimerState } from '../timer/nativeTimer'
import { setFocusRules } from '../timer/timerActions'
import { applyBootstrap } from './merge'

// Brings what stands on the device, and the server's study record, into this window.

let reloading: Promise<void> | null = null
let isOutdated = false

/** Shows what the device holds. Called while it reads, it reads once more. */
export function reloadStudyStore(): Promise<void> {
  isOutdated = true
  reloading ??= readWhileOutdated().finally(() => {
    reloading = null
  })
  return reloading
}

async function readWhileOutdated() {
  while (isOutdated) {
    // What is read before this window's own changes are written lacks them.
    await studyWriteQueue.drained()
    isOutdated = false
    const snapshot = await loadOfflineState()
    if (!snapshot) return
    const { hydrated, hydrate, replaceOffline } = useStudyStore.getState()
    if (studyWriteQueue.pending()) isOutdated = true
    else if (hydrated) replaceOffline(snapshot)
    else hydrate(snapshot)
  }
}

export async function applyServerSnapshot(snapshot: OfflineSnapshot | null) {
  if (!snapshot) return
  if (studyWriteQueue.pending()) await reloadStudyStore()
  else useStudyStore.getState().replaceOffline(snapshot)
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

const textOf = (part: unknown) => JSON.stringify(part, dropVolatileFields)

/** The cache keeps the parts in which two records are equal, so only those that changed are looked into. */
function saysTheSame(known: unknown, part: unknown): boolean {
  if (known === part) return true
  if (!Array.isArray(known) || !Array.isArray(part)) return textOf(known) === textOf(part)
  return known.length === part.length && part.every((item, index) => saysTheSame(known[index], item))
}

const isMerged = (record: StudyBootstrap) =>
  Object.entries(record).every(
    ([name, part]) => volatileFields.includes(name) || saysTheSame(mergedRecord?.[name as keyof StudyBootstrap], part),
  )

/**
 * Takes over what an answer of the server changes, and when it came. A hidden window leaves that to when it is seen
 * again.
 */
export async function mergeServerRecord(record: StudyBootstrap | undefined, receivedAt: number) {
  if (!record || document.hidden) return
  setFocusRules(record.focus_rules)
  if (record.server_time === syncedAt) mergedRecord = record
  if (isMerged(record)) return
  // The student may have signed out while the answer was under way, and the device been emptied.
  await whenSessionClaimed()
  if (!isOwnerSignedIn()) return
  const snapshot = await applyBootstrap(record, receivedAt)
  // Another window may have held the database; the same answer is then merged when it next comes.
  if (snapshot) mergedRecord = record
  await applyServerSnapshot(snapshot)
}
