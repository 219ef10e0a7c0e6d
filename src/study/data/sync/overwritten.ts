import { randomId } from '@/core/randomId'
import { changedFields, mergeFields } from '../records/mergeFields'
import type { OutboxEvent } from '../records/outboxEvent'
import { isSame } from '../records/unchanged'
import type { Version } from './layEvents'

// Two devices whose network returns at the same moment both read the server's version of a record before either has sent
// its own. The second one then overwrites what the first has changed. So each device remembers what it has sent, and
// sends it again if it was overwritten by somebody who didn't know it. That is stored with the device's data, because
// the student may close the app right after a tap.

/** By then a device that had read an older version has sent its own, or reads again first. */
const longestDelayMs = 120_000

export interface SentChange {
  event: OutboxEvent
  /** The server's time when it had taken the change. Nobody else can have known it before. */
  takenAt: string
}

/** Returns the server's version of a record, or nothing if the record doesn't count any more. */
type FindVersion = (id: string) => Version | undefined

const isEarlier = (one: string | null | undefined, other: string) => Date.parse(one ?? '') < Date.parse(other)

/** Returns each record's newest event, with all that these events have changed in the record. */
function joinByRecord(events: readonly OutboxEvent[]): OutboxEvent[] {
  const newestFirst = events.toSorted((a, b) => b.createdAt - a.createdAt)
  return [...new Set(newestFirst.map(event => event.entity_id))].map(id => {
    const ofRecord = newestFirst.filter(event => event.entity_id === id)
    const last = ofRecord[0]!
    const known: Record<string, unknown> = Object.assign({}, ...ofRecord.map(event => event.before))
    // What the student has taken back here is no change any more.
    const changed = Object.entries(known).filter(([name, value]) => !isSame(value, last.payload[name]))
    return { ...last, before: Object.fromEntries(changed) }
  })
}

/**
 * Returns what this device has sent lately, with what the server has just taken. Also returns new events for what it has
 * refused because another device's version is later. It may also refuse an event as invalid, and sending that again
 * would never end.
 */
export function rememberSent(
  known: readonly SentChange[],
  { settled, unsent }: Record<'settled' | 'unsent', readonly OutboxEvent[]>,
  takenAt: string,
  versionOf: FindVersion,
): { sent: SentChange[]; refused: OutboxEvent[] } {
  const sent = known.filter(change => Date.parse(takenAt) - Date.parse(change.takenAt) < longestDelayMs)
  const refused: OutboxEvent[] = []
  for (const event of joinByRecord(settled)) {
    const names = Object.keys(event.before!)
    const version = versionOf(event.entity_id)
    if (!names.length || !version) continue
    if (names.every(name => isSame(version.fields[name], event.payload[name]))) sent.push({ event, takenAt })
    else if (isEarlier(event.occurred_at, version.changedAt ?? '')) refused.push({ ...event, id: randomId() })
  }
  // The server may have taken a change whose answer is still on its way. When that answer comes, it is older than this
  // one, and says nothing new.
  for (const event of joinByRecord(unsent)) {
    const fields = versionOf(event.entity_id)?.fields
    const taken = Object.entries(event.before!).filter(([name]) => fields && isSame(fields[name], event.payload[name]))
    if (taken.length) sent.push({ event: { ...event, before: Object.fromEntries(taken) }, takenAt })
  }
  return { sent, refused }
}

/**
 * Returns new events for what another device has overwritten unknowingly. Its version is then older than the moment at
 * which the server took this device's change: whoever takes a change back on purpose has heard of it first, and dates
 * the change after that (see `timeOfChange`). `own` are this device's later events, which may have taken it back too.
 */
export function findOverwritten(
  sent: readonly SentChange[],
  own: readonly OutboxEvent[],
  heardAt: string,
  versionOf: FindVersion,
): OutboxEvent[] {
  return [...new Set(sent.map(({ event }) => event.entity_id))].flatMap(id => {
    const ofRecord = sent.filter(({ event }) => event.entity_id === id)
    const theirs = versionOf(id)
    const unknown = theirs ? ofRecord.filter(({ takenAt }) => isEarlier(theirs.changedAt, takenAt)) : []
    if (!theirs || !unknown.length) return []
    const last = ofRecord.at(-1)!.event
    const wanted = own
      .filter(event => event.entity_id === id && event.before)
      .reduce(
        (fields, { before, payload }) => mergeFields({ ...payload, ...before }, payload, fields, true),
        last.payload,
      )
    // Only what is again as it was before this device's change has been overwritten.
    const payload = unknown.reduce(
      (fields, { event }) => mergeFields({ ...wanted, ...event.before }, wanted, fields, false),
      theirs.fields,
    )
    const before = changedFields(theirs.fields, payload)
    // This device has now heard of the other's change. Without that date, the two could overwrite each other for ever.
    return Object.keys(before).length ? [{ ...last, id: randomId(), payload, before, occurred_at: heardAt }] : []
  })
}
