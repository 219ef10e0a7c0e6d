import { useSyncExternalStore } from 'react'
import { z } from 'zod'
import { createEmitter } from '@/core/emitter'
import { readStored, writeStored } from '@/core/storage/localStore'

// What the student did with the further resources of a book: when each was first opened, and the chapter under which
// they filed their own.

const prefix = 'study.resource-marks.'

const marksSchema = z.object({
  seen: z.record(z.string(), z.number()).default({}),
  chapter: z.record(z.string(), z.string()).default({}),
})
type ResourceMarks = z.output<typeof marksSchema>

const marks = new Map<string, ResourceMarks>()
const changes = createEmitter()
let version = 0
changes.subscribe(() => void version++)

function marksOf(bookId: string): ResourceMarks {
  let found = marks.get(bookId)
  if (!found) {
    found = readStored(prefix + bookId, marksSchema) ?? { seen: {}, chapter: {} }
    marks.set(bookId, found)
  }
  return found
}

function write(bookId: string, changed: ResourceMarks) {
  marks.set(bookId, changed)
  writeStored(prefix + bookId, changed)
  changes.emit()
}

// Another window wrote: what it stored is read when it is next needed.
if (typeof window !== 'undefined') {
  window.addEventListener('storage', ({ key }) => {
    if (key?.startsWith(prefix) && marks.delete(key.slice(prefix.length))) changes.emit()
  })
}

export const useResourceMarks = (bookId: string) => useSyncExternalStore(changes.subscribe, () => marksOf(bookId))

/** Changes whenever a mark of any book does. */
export const useMarksVersion = () => useSyncExternalStore(changes.subscribe, () => version)

export const isResourceSeen = (bookId: string, resourceId: string) => resourceId in marksOf(bookId).seen

/** Remembers the first opening. */
export function markResourceSeen(bookId: string, resourceId: string, now = Date.now()) {
  const { seen, chapter } = marksOf(bookId)
  if (!seen[resourceId]) write(bookId, { seen: { ...seen, [resourceId]: now }, chapter })
}

export function setResourceChapter(bookId: string, resourceId: string, chapterId: string | null) {
  const { seen, chapter } = marksOf(bookId)
  const { [resourceId]: _, ...others } = chapter
  write(bookId, { seen, chapter: chapterId ? { ...others, [resourceId]: chapterId } : others })
}
