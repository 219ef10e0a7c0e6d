import { randomId } from '@/core/randomId'
import { mergeFields } from '../records/mergeFields'
import { changeTimeAfter, type OutboxEvent } from '../records/outboxEvent'
import type { StudyRoutine, StudyTask } from '../records/tasks'
import { isSame } from '../records/unchanged'

type Fields = Record<string, unknown>

/** A record as the server has it. */
export interface Version {
  fields: Fields
  changedAt: string | null | undefined
}

/**
 * Lays the changes of unsent events over the server's version of what they change, one after another. Returns the result
 * and the completed events: each carries the whole, and must be dated after the server's version to be accepted.
 */
export function layEvents(unsent: readonly OutboxEvent[], theirs: Version, isAlwaysLatest = false) {
  const serverTime = Date.parse(theirs.changedAt ?? '') || 0
  let { fields, changedAt } = theirs
  const events = unsent.map(event => {
    const { payload, before, occurred_at } = event
    // An event of an earlier version doesn't say what it has changed, so it counts as a change of everything.
    const known = before ? { ...payload, ...before } : {}
    const below = fields
    fields = mergeFields(known, payload, fields, isAlwaysLatest || Date.parse(occurred_at) > serverTime)
    // The other device may have taken away the start time to which the reminder belongs.
    if (fields.start_time === null) fields.remind_before_minutes = null
    changedAt = new Date(changeTimeAfter(changedAt, Date.parse(occurred_at))).toISOString()
    const laid = { ...event, occurred_at: changedAt, payload: fields }
    // The server may have taken the event although its answer was lost, and it ignores an id that it knows. Since then
    // another device may have overwritten the change, which then has to be sent as a new one.
    const isOverwritten = changedAt !== occurred_at && !isSame(below, fields)
    if (isOverwritten || !isSame(payload, fields)) laid.id = randomId()
    // The payload now has the other devices' changes too. Only what differs from the version below it is this event's.
    if (before) laid.before = Object.fromEntries(Object.keys(before).map(name => [name, below[name]]))
    return laid
  })
  return { fields, changedAt, events }
}

/** Does the same for a task or a routine. `local` is this device's version, with the changes, and `theirs` the server's. */
export function layRecordEvents<T extends StudyTask | StudyRoutine>(
  unsent: readonly OutboxEvent[],
  local: T,
  theirs: T,
  payloadOf: (record: T) => Fields,
): { record: T; events: OutboxEvent[] } {
  const server = { fields: payloadOf(theirs), changedAt: theirs.client_updated_at }
  const { fields, changedAt, events } = layEvents(unsent, server)
  const record = { ...theirs, ...fields, client_updated_at: changedAt! }
  // These are not in the payload, because the server knows them.
  const isPlaceTheirs = record.book_id === theirs.book_id && record.topic_id === theirs.topic_id
  const { book_ref, book_label, topic_label } = isPlaceTheirs ? theirs : local
  Object.assign(record, { book_ref, book_label, topic_label })
  if ('is_completed' in record && 'is_completed' in local)
    record.completed_at = record.is_completed ? (record.completed_at ?? local.completed_at) : null
  return { record, events }
}
