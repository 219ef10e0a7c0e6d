import { randomId } from '@/core/randomId'
import type { OutboxEvent } from '../records/outboxEvent'
import { isSame } from '../records/unchanged'
import type { Version } from './layEvents'

// Two devices whose network returns at the same moment both read the server's version of a record before either has sent
// its own. The second one then overwrites what the first has changed. So each device remembers for a while what it has
// sent, and sends it again if it was overwritten by somebody who didn't know it.

const rememberedMs = 120_000
/** A device whose clock is slow dates a change this closely after the one that it has changed (see `changeTimeAfter`). */
const closelyMs = 50

interface SentChange {
  /** The record's last event, with all that this window has changed in it lately. */
  event: OutboxEvent
  at: number
  /** The server's time when it had taken the change. Nobody else can have known it before. */
  takenAt: string
}

/** Returns the server's version of a record, or nothing if the record doesn't count any more. */
type FindVersion = (id: string) => Version | undefined

const sent = new Map<string, SentChange>()

function recall(id: string) {
  const known = sent.get(id)
  return known && Math.abs(Date.now() - known.at) < rememberedMs ? known : undefined
}

/**
 * Remembers what the server has just taken. Returns new events for what it has refused because another device's version
 * is later. It may also refuse an event as invalid, and sending that again would never end.
 */
export function rememberSent(events: readonly OutboxEvent[], takenAt: string, versionOf: FindVersion): OutboxEvent[] {
  const newestFirst = events.toSorted((a, b) => b.createdAt - a.createdAt)
  return [...new Set(newestFirst.map(event => event.entity_id))].flatMap(id => {
    const ofRecord = newestFirst.filter(event => event.entity_id === id)
    const [last] = ofRecord as [OutboxEvent]
    const known = Object.assign({}, ...ofRecord.map(event => event.before), recall(id)?.event.before)
    sent.delete(id)
    // What the student has taken back here is no change any more.
    const changed = Object.keys(known).filter(name => !isSame(known[name], last.payload[name]))
    const version = versionOf(id)
    if (!changed.length || !version) return []
    const event = { ...last, before: Object.fromEntries(changed.map(name => [name, known[name]])) }
    if (changed.every(name => isSame(version.fields[name], last.payload[name])))
      sent.set(id, { event, at: Date.now(), takenAt })
    else if (Date.parse(version.changedAt ?? '') > Date.parse(last.occurred_at)) return [{ ...event, id: randomId() }]
    return []
  })
}

/**
 * Returns new events for what another device has overwritten unknowingly. Its version is then older than the moment
 * at which the server took this device's change: whoever takes a change back on purpose has heard of it first.
 */
export function findOverwritten(versionOf: FindVersion): OutboxEvent[] {
  return [...sent.keys()].flatMap(id => {
    const known = recall(id)
    const theirs = known && versionOf(id)
    if (!theirs) return []
    const { event, takenAt } = known
    const theirTime = Date.parse(theirs.changedAt ?? '')
    // This device's own clock may be wrong, so it has no say here.
    const isUnaware = theirTime < Date.parse(takenAt) && Math.abs(theirTime - Date.parse(event.occurred_at)) > closelyMs
    const isGone = Object.entries(event.before!).some(([name, value]) => isSame(theirs.fields[name], value))
    return isUnaware && isGone ? { ...event, id: randomId() } : []
  })
}
