import { randomId } from '@/core/randomId'
import { changedFields, mergeFields } from '../records/mergeFields'
import type { OutboxEvent } from '../records/outboxEvent'
import { isSame } from '../records/unchanged'
import type { Version } from './layEvents'

// A student's devices all change the same tasks, routines and settings, and each holds only a copy. The server keeps a
// record whole: of two versions, the one that is dated later. One rule keeps a device from undoing what another has
// changed:
//
//   A device hears the server before it sends a change to a record that others may know. It lays the change over the
//   server's version field by field, and sends the whole, dated no later than what it has heard.
//
// Meanwhile the server may take a change of another device, which the whole then lacks. The other device can tell by the
// date: a version that is dated before the server took a change was made without knowing that change. So each device
// remembers for a while what the server has taken, and sends it again if such a version lacks it.
//
// A record has only one date, which can't tell everything:
// - If two devices change the same thing within a second, it can look as if one had taken the other's change back on
//   purpose. One of the changes is then lost.
// - If an overwritten record is changed once more before the first device hears of it, that later change seems to have
//   known everything, and the first one's is lost.
// - If two devices without a network change the same field, and the first one then another field too, its older value can
//   win.
//
// `sendOutbox` asks, `layEvents` lays changes over the server's version, `timeOfChange` and `datedByServer` date them, and
// `findOverwritten` finds what has to be sent again. `merge` puts these together.

/** By then a device that had read an older version has sent its own, or reads again first. */
const rememberedMs = 120_000

/** A server that doesn't keep a change looks like a device that overwrites it, and would do so for ever. */
const mostRepeats = 3

export interface TakenChange {
  event: OutboxEvent
  /** The server's time when it had taken the change, or an earlier one as long as that isn't known. */
  takenAt: string
}

/** Returns the server's version of a record, or nothing if there is none to compare with. */
export type FindVersion = (id: string) => Version | undefined

const timeOf = (text: string | null | undefined) => Date.parse(text ?? '') || 0

const changesFields = ({ before = {} }: OutboxEvent) => Object.keys(before).length > 0

/** Returns true if the server keeps an older version that lacks the change. It has then refused the event as senseless. */
const isRefused = ({ before, payload, occurred_at }: OutboxEvent, { fields, changedAt }: Version) =>
  timeOf(changedAt) < timeOf(occurred_at) && Object.keys(before!).every(name => !isSame(fields[name], payload[name]))

/**
 * Returns which changes the server has taken lately, after a reply that acknowledges the `settled` events. `heardAt` is the
 * server's time of the reply before it.
 */
export function rememberTaken(
  known: readonly TakenChange[],
  { settled, unsent }: Record<'settled' | 'unsent', readonly OutboxEvent[]>,
  { heardAt, serverTime }: { heardAt: string | undefined; serverTime: string },
  versionOf: FindVersion,
): TakenChange[] {
  const recent = known.filter(({ takenAt }) => timeOf(heardAt) - timeOf(takenAt) < rememberedMs)
  const taken = new Map(recent.map(change => [change.event.id, change]))
  // The server's version can be an event whose answer is lost or still on its way. Once that event has been laid over
  // itself, it no longer says what it has changed. So it is remembered now, with what those before it have changed, and a
  // late answer will tell the time.
  for (const [place, event] of unsent.entries()) {
    const isShown = timeOf(versionOf(event.entity_id)?.changedAt) === timeOf(event.occurred_at)
    if (!isShown || !changesFields(event) || taken.has(event.id)) continue
    const ofRecord = unsent.slice(0, place + 1).filter(({ entity_id }) => entity_id === event.entity_id)
    const before = Object.assign({}, ...ofRecord.toReversed().map(earlier => earlier.before))
    const takenAt = new Date(Math.max(timeOf(heardAt), timeOf(event.occurred_at))).toISOString()
    taken.set(event.id, { event: { ...event, before }, takenAt })
  }
  for (const event of settled.filter(changesFields)) {
    const version = versionOf(event.entity_id)
    const shown = taken.get(event.id)
    // The answer to an event that was sent once more comes too late to tell the time.
    if (version && (shown || isRefused(event, version))) continue
    taken.set(event.id, { event: shown?.event ?? event, takenAt: serverTime })
  }
  return [...taken.values()]
}

/** Returns new events for what other devices have overwritten without knowing it. */
export function findOverwritten(
  taken: readonly TakenChange[],
  { settled, unsent }: Record<'settled' | 'unsent', readonly OutboxEvent[]>,
  serverTime: string,
  versionOf: FindVersion,
): OutboxEvent[] {
  const isRepeated = (id: string) => unsent.some(({ entity_id, repeats }) => entity_id === id && repeats)
  return [...new Set(taken.map(({ event }) => event.entity_id))].flatMap(id => {
    const version = versionOf(id)
    if (!version || isRepeated(id)) return []
    const ofRecord = taken.filter(({ event }) => event.entity_id === id)
    // A version that comes with the acknowledgement of a change is that change, or didn't know it.
    const overlooked = ofRecord
      .filter(({ event, takenAt }) => settled.includes(event) || timeOf(version.changedAt) < timeOf(takenAt))
      .map(({ event }) => event)
    const payload = overlooked.reduce(
      (fields, event) => mergeFields({ ...event.payload, ...event.before }, event.payload, fields, false),
      version.fields,
    )
    const before = changedFields(version.fields, payload)
    const ofFields = ofRecord.filter(({ event }) => Object.keys(before).some(name => name in event.before!))
    const repeats = 1 + Math.max(0, ...ofFields.map(({ event }) => event.repeats ?? 0))
    if (!ofFields.length || repeats > mostRepeats) return []
    return { ...overlooked.at(-1)!, id: randomId(), payload, before, occurred_at: serverTime, repeats }
  })
}

/**
 * Dates changes no later than the reply over which they are about to be laid. The clock of a device may be ahead, and
 * others would then believe that its changes knew of theirs.
 */
export const datedByServer = (unsent: readonly OutboxEvent[], serverTime: string): OutboxEvent[] =>
  unsent.map(event => {
    const isAhead = event.before && timeOf(event.occurred_at) > timeOf(serverTime)
    return isAhead ? { ...event, occurred_at: serverTime } : event
  })
