import type { AvatarConfig } from '@/avatar/data/avatar'
import { randomId } from '@/core/randomId'
import { keepHistory } from '../days/keptHistory'
import { type OfflineSnapshot, readDevice, rememberLists } from '../device/deviceRecord'
import { callStudyDatabase, type StudyTransaction } from '../device/studyConnection'
import { putEvents } from '../device/studyDatabase'
import { makeTimerSnapshot, type OutboxEvent, settingsId } from '../records/outboxEvent'
import { defaultStudyPreferences, type StudyPreferences, settingsOf } from '../records/preferences'
import type { StudyBootstrap, SyncResult } from '../records/replies'
import { routinePayload, taskPayload } from '../records/taskDraft'
import type { StudyRoutine, StudyTask } from '../records/tasks'
import { noteServerTime } from '../records/timeOfChange'
import type { TimerState } from '../records/timer'
import { byId, isSame, keepUnchanged } from '../records/unchanged'
import { isRoundOn, noteTakenOver } from '../timer/sharedRound'
import { timerUnderPreferences, withTimerChange } from '../timer/timerEngine'
import { layEvents, layRecordEvents, type Version } from './layEvents'
import { mergeSessions } from './mergeSessions'
import { isTimerEvent, mergeTimer, openSession, redatingOfRound, roundThatGivesWay } from './mergeTimer'
import { isOvertaken } from './overtaken'
import { settleApart } from './settleApart'
import { datedByServer, type FindVersion, findOverwritten, rememberTaken } from './sharedRecords'

// This module merges the server's study data into the device's database. The server's version wins, except for records
// that still have an unacknowledged event in the outbox: there, what this device has changed is laid over the server's
// version. A record that was deleted here stays deleted.

/** Replaces the events by their completed versions, which may have new ids. */
async function putCompleted(
  transaction: StudyTransaction,
  unsent: readonly OutboxEvent[],
  completed: readonly OutboxEvent[],
) {
  const outbox = transaction.objectStore('outbox')
  await Promise.all(unsent.map(event => outbox.delete(event.id)))
  for (const event of completed) await outbox.put(event)
}

/**
 * Takes each record from the server. One that has unsent events keeps what they changed, or all of its local version if
 * the server doesn't know the record or an event doesn't say what it changed.
 */
async function mergeList<T extends StudyTask | StudyRoutine>(
  transaction: StudyTransaction,
  local: T[],
  theirs: readonly T[],
  unsent: readonly OutboxEvent[],
  payloadOf: (record: T) => Record<string, unknown>,
): Promise<T[]> {
  const known = byId(theirs)
  const unsentIds = new Set(unsent.map(event => event.entity_id))
  const kept: T[] = []
  for (const record of local.filter(({ id }) => unsentIds.has(id))) {
    const ofRecord = unsent.filter(event => event.entity_id === record.id)
    const newest = known.get(record.id)
    if (newest && ofRecord.every(event => event.before)) {
      const laid = layRecordEvents(ofRecord, record, newest, payloadOf)
      await putCompleted(transaction, ofRecord, laid.events)
      kept.push(laid.record)
    } else kept.push(record)
  }
  return keepUnchanged(local, [...theirs.filter(({ id }) => !unsentIds.has(id)), ...kept])
}

/** Returns true for a change of settings that was made before the device knew the others (see `storePreferences`). */
export const isPartialUpdate = ({ type, payload }: OutboxEvent) =>
  type === 'preferences.update' && Object.keys(settingsOf(defaultStudyPreferences)).some(name => !(name in payload))

export const isLookUpdate = ({ type }: OutboxEvent) => type === 'avatar.update'

const settingsVersion = (settings: StudyPreferences): Version => ({
  fields: settingsOf(settings),
  changedAt: settings.updated_at,
})

/** Lays the unsent changes of settings and of the look over the server's, in their events and in the device's data. */
async function mergeSettings(
  transaction: StudyTransaction,
  { preferences: local, timer: known }: OfflineSnapshot,
  unsent: readonly OutboxEvent[],
  { preferences: theirs, server_time }: StudyBootstrap,
): Promise<Pick<OfflineSnapshot, 'preferences' | 'timer'>> {
  const updates = unsent.filter(({ type }) => type === 'preferences.update')
  // A clock that is slow must not cost the first settings on a new device.
  const laid = layEvents(updates, settingsVersion(theirs), updates.some(isPartialUpdate))
  // The server doesn't say when the look was changed. So what the student has chosen here stays, as it does in the
  // studio, and its event is dated after everything that the server knew.
  const looks = unsent.filter(isLookUpdate)
  const look = layEvents(looks, { fields: theirs.avatar, changedAt: server_time }, true)
  await putCompleted(transaction, [...updates, ...looks], [...laid.events, ...look.events])
  const avatar = look.fields as AvatarConfig
  const preferences = { ...theirs, ...laid.fields, updated_at: laid.changedAt, avatar }
  const isTimerRight = !updates.length || (local && isSame(settingsOf(local), settingsOf(preferences)))
  if (!known || isTimerRight) return { preferences, timer: known }
  // The timer was built from settings that have turned out to be outdated.
  const timer = timerUnderPreferences(known, preferences, Date.now())
  await putEvents(transaction, [makeTimerSnapshot(timer)])
  return { preferences, timer }
}

/** The rounds that this window has dated again. Each is dated again once, so that no server causes a loop. */
const redated = new Set<string>()

function takeRedating(transaction: StudyTransaction, timer: TimerState, reply: StudyBootstrap, receivedAt: number) {
  const segment = `${timer.sessionId}:${timer.segmentStartedAt}`
  const event = redatingOfRound(timer, reply, receivedAt)
  if (!event || redated.has(segment)) return null
  // If the write fails, it has to be made again.
  transaction.done.then(
    () => redated.add(segment),
    () => {},
  )
  return event
}

async function mergeRound(
  transaction: StudyTransaction,
  { timer, sessions }: OfflineSnapshot,
  { unsent, settled }: Record<'unsent' | 'settled', readonly OutboxEvent[]>,
  reply: StudyBootstrap,
  receivedAt: number,
): Promise<Pick<OfflineSnapshot, 'timer' | 'sessions'> & { own: OutboxEvent[] }> {
  let own = unsent.filter(isTimerEvent)
  const local = timer && { timer, sessions, events: own }
  const apart = local && settleApart(local, reply, receivedAt)
  if (apart && apart !== local) {
    timer = apart.events.length ? withTimerChange(apart.timer, {}, receivedAt) : apart.timer
    const events = apart.events.length ? [...apart.events, makeTimerSnapshot(timer)] : []
    const kept = new Set(apart.sessions)
    const gone = sessions.filter(one => !kept.has(one))
    await Promise.all(gone.map(({ id }) => transaction.objectStore('sessions').delete(id)))
    await putCompleted(transaction, own, events)
    sessions = apart.sessions
    own = events
  }
  if (own.length) return { timer, sessions, own }

  const redating = timer && takeRedating(transaction, timer, reply, receivedAt)
  if (timer && redating) {
    // Other devices only take over a timer that is newer than theirs.
    const kept = withTimerChange(timer, {}, Date.now())
    await putEvents(transaction, [redating, makeTimerSnapshot(kept)])
    return { timer: kept, sessions, own }
  }
  const next = mergeTimer(timer, reply, receivedAt) ?? timer
  const round = timer && roundThatGivesWay(timer, reply, receivedAt)
  if (!round || sessions.some(({ id }) => id === round.session.id)) return { timer: next, sessions, own }
  await putEvents(transaction, [round.event])
  // If the server has known the round for longer, another device may have ended it with fewer minutes. Only the server
  // can tell, so the round is then left out of this device's own list.
  const isFirstHeard = settled.some(({ type, entity_id }) => type === 'focus.start' && entity_id === round.session.id)
  return { timer: next, sessions: isFirstHeard ? [...sessions, round.session] : sessions, own }
}

/** Returns a function for the server's version of a record. It finds none for a record that was deleted here. */
function versionsIn(reply: StudyBootstrap, local: OfflineSnapshot): FindVersion {
  const find = <T extends StudyTask | StudyRoutine>(here: readonly T[], theirs: readonly T[], id: string) =>
    byId(here).has(id) ? byId(theirs).get(id) : undefined
  return id => {
    if (id === settingsId) return settingsVersion(reply.preferences)
    const task = find(local.tasks, reply.tasks, id)
    const routine = find(local.routines, reply.routines, id)
    if (task) return { fields: taskPayload(task), changedAt: task.client_updated_at }
    if (routine) return { fields: routinePayload(routine), changedAt: routine.client_updated_at }
  }
}

async function mergeSnapshot(
  transaction: StudyTransaction,
  local: OfflineSnapshot,
  events: Record<'unsent' | 'settled', readonly OutboxEvent[]>,
  reply: StudyBootstrap,
  receivedAt: number,
): Promise<OfflineSnapshot> {
  const { timer, sessions, own } = await mergeRound(transaction, local, events, reply, receivedAt)
  return {
    tasks: await mergeList(transaction, local.tasks, reply.tasks, events.unsent, taskPayload),
    routines: await mergeList(transaction, local.routines, reply.routines, events.unsent, routinePayload),
    sessions: mergeSessions(sessions, { ...events, unsent: own }, reply, receivedAt),
    ...(await mergeSettings(transaction, { ...local, timer }, events.unsent, reply)),
    pendingCount: await transaction.objectStore('outbox').count(),
  }
}

async function writeChanges(transaction: StudyTransaction, local: OfflineSnapshot, merged: OfflineSnapshot) {
  const tasks = transaction.objectStore('tasks')
  const [before, after] = [byId(local.tasks), byId(merged.tasks)]
  await Promise.all([
    ...local.tasks.filter(task => !after.has(task.id)).map(task => tasks.delete(task.id)),
    ...merged.tasks.filter(task => before.get(task.id) !== task).map(task => tasks.put(task)),
    ...merged.sessions
      .filter((session, index) => session !== local.sessions[index])
      .map(session => transaction.objectStore('sessions').put(session)),
    merged.preferences && transaction.objectStore('preferences').put({ ...merged.preferences, id: 'preferences' }),
    merged.timer && merged.timer !== local.timer && transaction.objectStore('timer').put(merged.timer),
  ])
}

/** Deletes the acknowledged events from the outbox, marks the rounds they completed as synced, and returns them. */
async function takeAcknowledged(transaction: StudyTransaction, ids: readonly string[], receivedAt: number) {
  const outbox = transaction.objectStore('outbox')
  const sessions = transaction.objectStore('sessions')
  const events = (await Promise.all(ids.map(id => outbox.get(id)))).filter(event => event !== undefined)
  const completions = events.filter(event => event.type === 'focus.complete')
  const rounds = await Promise.all(completions.map(event => sessions.get(event.entity_id)))
  await Promise.all([
    ...events.map(event => outbox.delete(event.id)),
    ...rounds.flatMap(round =>
      round && !round.synced && ids.includes(round.syncEventId)
        ? sessions.put({ ...round, synced: true, syncedAt: receivedAt })
        : [],
    ),
  ])
  // The server may acknowledge them in any order.
  return events.toSorted((one, other) => one.createdAt - other.createdAt)
}

async function mergeReply(
  reply: StudyBootstrap,
  acknowledged: readonly string[],
  receivedAt: number,
): Promise<OfflineSnapshot | null> {
  const stores = ['tasks', 'meta', 'sessions', 'preferences', 'timer', 'outbox'] as const
  // Every merge stores a new id, which tells other windows that their cached lists are outdated (see `readDevice`).
  const merge = randomId()
  try {
    const { merged, server_time, isLate } = await callStudyDatabase([...stores], 'readwrite', async transaction => {
      const settled = await takeAcknowledged(transaction, acknowledged, receivedAt)
      const { snapshot: local, unsent, meta } = await readDevice(transaction, settled)
      // A newer reply may already have been merged, perhaps by another window. The data of this one is then ignored, but
      // its acknowledgements are still applied.
      const isLate = isOvertaken(reply.server_time, meta?.server_time)
      if (isLate && !settled.length) throw new Error('A later reply has been merged')
      const versionOf = isLate ? () => undefined : versionsIn(reply, local)
      const times = { heardAt: meta?.server_time, serverTime: reply.server_time }
      const sent = rememberTaken(meta?.sent ?? [], { settled, unsent }, times, versionOf)
      const changes = [
        ...findOverwritten(sent, { settled, unsent }, reply.server_time, versionOf),
        ...datedByServer(unsent, reply.server_time),
      ]
      const merged = isLate
        ? local
        : await mergeSnapshot(transaction, local, { unsent: changes, settled }, reply, receivedAt)
      if (!isLate) keepHistory(reply)
      const { timer } = merged
      const isNew = timer?.sessionId !== local.timer?.sessionId
      if (timer && isRoundOn(timer) && isNew && timer.sessionId === openSession(reply)?.id) noteTakenOver(timer)
      const server_time = isLate ? meta?.server_time : reply.server_time
      await transaction.objectStore('meta').put({ key: 'routines', items: merged.routines, server_time, merge, sent })
      await writeChanges(transaction, local, merged)
      return { merged, server_time, isLate }
    })
    noteServerTime(server_time, isLate ? 0 : receivedAt)
    rememberLists(merged, merge)
    return merged
  } catch {
    return null
  }
}

/**
 * Merges the reply to a sync and removes the events it acknowledges from the outbox. Returns the device's data after the
 * merge, or null if nothing was written because the database failed or was busy, or the reply was late.
 */
export const applySyncResult = (reply: SyncResult): Promise<OfflineSnapshot | null> =>
  mergeReply(reply, reply.acked_event_ids, Date.now())

/**
 * Merges a reply that acknowledges no events, and returns the same as `applySyncResult`. For a cached reply pass the time
 * it arrived, because the remaining time of a running round is counted from then.
 */
export const applyBootstrap = (reply: StudyBootstrap, receivedAt = Date.now()): Promise<OfflineSnapshot | null> =>
  mergeReply(reply, [], receivedAt)
