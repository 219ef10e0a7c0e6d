import { z } from 'zod'
import type { Clock } from '../core/clock'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { eventTime, type StudyEvent } from './studyEvent'

const text = z.string().max(4000)
const markSchema = z.object({
  resource_id: z.string().nullable(),
  page: z.number(),
  kind: z.string(),
  color: z.string(),
  geometry: z.record(z.string(), z.unknown()),
  quote: text,
  contents: text,
})
const bookSchema = z.object({ book_ref: z.string() })

/** Annotations and bookmarks. The last change of a mark holds, deletions included. */
export function takeMarkEvents({ clock }: ApiServer, { study }: Account, events: StudyEvent[]) {
  for (const event of events) {
    const id = event.entity_id
    const book = bookSchema.safeParse(event.payload).data
    const isDeleted = event.type.endsWith('.delete')
    const mark = isDeleted ? null : markSchema.safeParse(event.payload).data
    if (!book || mark === undefined) continue
    const marks = (study.marks[book.book_ref] ??= {})
    const at = eventTime(event, clock.now())
    const known = marks[id]
    if (known && at < known.changed_at) continue
    marks[id] = { change: ++study.mark_changes, changed_at: at, created_at: known?.created_at ?? at, mark }
  }
}

const pageSize = 25

/** The changes of a book's marks after those that the device knows. */
export function marksPage(clock: Clock, { study }: Account, bookRef: string, since: number) {
  const changes = Object.entries(study.marks[bookRef] ?? {})
    .filter(([, { change }]) => change > since)
    .sort(([, a], [, b]) => a.change - b.change)
  const page = changes.slice(0, pageSize)
  return {
    items: page.flatMap(([id, { mark, created_at, changed_at }]) =>
      mark ? [{ id, ...mark, created_at: clock.iso(created_at), client_updated_at: clock.iso(changed_at) }] : [],
    ),
    tombstones: page.flatMap(([id, { mark }]) => (mark ? [] : [id])),
    cursor: page.length ? String(page.at(-1)![1].change) : since ? String(since) : null,
    has_more: changes.length > page.length,
  }
}
