import { isOwnerSignedIn, whenSessionClaimed } from '@/core/owner/accountOwner'
import type { OfflineSnapshot } from '../device/deviceRecord'
import { studyOverflow } from '../device/studyConnection'
import { loadOfflineState } from '../device/studyDatabase'
import { studyWriteQueue } from '../device/writeQueue'
import type { FocusRules } from '../records/preferences'
import type { StudyBootstrap } from '../records/replies'
import { byId } from '../records/unchanged'
import { useStudyStore } from '../store/studyStore'
import { setNativeTimerState } from '../timer/nativeTimer'
import { applyBootstrap } from './merge'

// This module loads the device's stored data and the server's study data into this window's store.

let reloading: Promise<void> | null = null
let isOutdated = false

/** Reloads the store from the database. A call during a reload joins that reload and makes it read once more. */
export function reloadStudyStore(): Promise<void> {
  isOutdated = true
  reloading ??= readWhileOutdated().finally(() => {
    reloading = null
  })
  return reloading
}

/** Adds what this window still shows of a database that a full device can't read any more. */
function withShown(snapshot: OfflineSnapshot): OfflineSnapshot {
  const shown = useStudyStore.getState()
  const complete = <T extends { id: string }>(records: T[], known: T[]) => [...byId([...known, ...records]).values()]
  return {
    ...snapshot,
    preferences: snapshot.preferences ?? shown.preferences,
    tasks: complete(snapshot.tasks, shown.tasks),
    routines: complete(snapshot.routines, shown.routines),
    sessions: complete(snapshot.sessions, shown.sessions),
  }
}

async function readWhileOutdated() {
  while (isOutdated) {
    // Wait for this window's own writes first. Data read before they finish would undo them on screen.
    await studyWriteQueue.drained()
    isOutdated = false
    const snapshot = await loadOfflineState()
    if (!snapshot) return
    const { hydrated, hydrate, replaceOffline } = useStudyStore.getState()
    if (studyWriteQueue.pending()) isOutdated = true
    else if (hydrated) replaceOffline(studyOverflow.isAlone() ? withShown(snapshot) : snapshot)
    else hydrate(snapshot)
  }
}

export async function applyServerSnapshot(snapshot: OfflineSnapshot | null) {
  if (!snapshot) return
  if (studyWriteQueue.pending()) await reloadStudyStore()
  else useStudyStore.getState().replaceOffline(snapshot)
  // The native timer gets the store's timer, which may be newer than the one in the snapshot.
  if (snapshot.timer) void setNativeTimerState(useStudyStore.getState().timer)
}

const volatileFields = ['server_time', 'elapsed_seconds', 'focus_seconds']

/**
 * This JSON.stringify replacer leaves out the fields that change merely because time passes. The count of a paused round
 * only changes if another device has corrected it.
 */
function dropVolatileFields(this: { status?: string }, name: string, value: unknown) {
  return volatileFields.includes(name) && this.status !== 'paused' ? undefined : value
}

let mergedReply: StudyBootstrap | undefined
/** The `server_time` of the last sync reply that was merged. */
let syncedAt = ''
// What was merged while a full device could not read its database has to be merged with that too.
studyOverflow.subscribe(() => {
  mergedReply = undefined
})

/**
 * Notes that a sync reply has been merged. It is also written into the query cache and so reaches
 * `mergeServerReply`, which must not merge it a second time.
 */
export function noteSyncedReply(reply: StudyBootstrap) {
  syncedAt = reply.server_time
  // If a fetched reply has overtaken this one, it was merged while the sent events still counted as unsent. It must
  // be merged again, or a change that it lacks would stay on this device alone.
  mergedReply = undefined
}

const textOf = (part: unknown) => JSON.stringify(part, dropVolatileFields)

/**
 * Compares two parts of a reply, ignoring the volatile fields. The query cache reuses unchanged objects, so most
 * parts are equal by identity and only the rest is serialised.
 */
function saysTheSame(known: unknown, part: unknown): boolean {
  if (known === part) return true
  if (!Array.isArray(known) || !Array.isArray(part)) return textOf(known) === textOf(part)
  return known.length === part.length && part.every((item, index) => saysTheSame(known[index], item))
}

const isMerged = (reply: StudyBootstrap) =>
  Object.entries(reply).every(
    ([name, part]) => volatileFields.includes(name) || saysTheSame(mergedReply?.[name as keyof StudyBootstrap], part),
  )

function setFocusRules(rules: FocusRules) {
  if (JSON.stringify(rules) !== JSON.stringify(useStudyStore.getState().rules)) useStudyStore.setState({ rules })
}

const retryMs = 5000
let retry: ReturnType<typeof setTimeout> | undefined

/**
 * Merges a reply that arrived at `receivedAt` into the database and the store, unless it equals the last
 * one merged. A hidden window skips this, and refetches when it becomes visible again.
 */
export async function mergeServerReply(reply: StudyBootstrap | undefined, receivedAt: number, triesLeft = 3) {
  clearTimeout(retry)
  if (!reply || document.hidden) return
  setFocusRules(reply.focus_rules)
  if (reply.server_time === syncedAt) mergedReply = reply
  if (isMerged(reply)) return
  // The student may have signed out during the request. The reply must not refill the wiped device.
  await whenSessionClaimed()
  if (!isOwnerSignedIn()) return
  const snapshot = await applyBootstrap(reply, receivedAt)
  // A merge can fail, for example while another window holds the database or the phone is busy starting the app. The reply
  // is only remembered after a success. Without another try, the student would see an empty plan until the next one.
  if (snapshot) mergedReply = reply
  else if (triesLeft > 0) retry = setTimeout(mergeServerReply, retryMs, reply, receivedAt, triesLeft - 1)
  await applyServerSnapshot(snapshot)
}
