import { randomId } from '@/core/randomId'
import type { OutboxEvent } from '../records/outboxEvent'
import type { StudyRoutine, StudyTask } from '../records/tasks'
import { isSame } from '../records/unchanged'

// Two devices whose network returns at the same moment both read the server's version of a task before either has sent
// its own. The second one then overwrites what the first has changed. So each device remembers for a while what it has
// sent, and sends it again if it was overwritten by somebody who didn't know it.

const rememberedMs = 120_000

/** The last event of each record, with all that this window has changed in it lately. */
const sent = new Map<string, { event: OutboxEvent; at: number }>()

const recall = (id: string) => {
  const known = sent.get(id)
  return known && Math.abs(Date.now() - known.at) < rememberedMs ? known.event : undefined
}

export function rememberSent(events: readonly OutboxEvent[]) {
  for (const event of events.toSorted((a, b) => a.createdAt - b.createdAt)) {
    if (!event.changed?.length) continue
    const before = { ...event.before, ...recall(event.entity_id)?.before }
    // What the student has taken back here is no change any more.
    const changed = Object.keys(before).filter(name => !isSame(before[name], event.payload[name]))
    if (changed.length) sent.set(event.entity_id, { event: { ...event, changed, before }, at: Date.now() })
    else sent.delete(event.entity_id)
  }
}

/**
 * Returns new events for the changes that another device has overwritten unknowingly. That is so if all of them are gone
 * and something else has changed. If the student takes a change back on the other device, nothing else changes with it.
 */
export function findOverwritten<T extends StudyTask | StudyRoutine>(
  arrived: readonly T[],
  payloadOf: (record: T) => Record<string, unknown>,
): OutboxEvent[] {
  if (!sent.size) return []
  return arrived.flatMap(record => {
    const event = recall(record.id)
    if (!event) return []
    const theirs = payloadOf(record)
    const isGone = event.changed!.every(name => isSame(theirs[name], event.before![name]))
    const isElseChanged = Object.keys(theirs).some(
      name => !event.changed!.includes(name) && !isSame(theirs[name], event.payload[name]),
    )
    return isGone && isElseChanged ? { ...event, id: randomId() } : []
  })
}
