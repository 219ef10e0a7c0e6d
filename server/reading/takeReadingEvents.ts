import { type PositionChange, type ReadCounts, readingChangeSchema } from '@/books/store/readingRecords'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { eventTime, type StudyEvent } from '../study/studyEvent'
import type { ReadBook, Timed } from './state'

/** Lays the changes of a batch over the student's reading record. What makes no sense changes nothing. */
export function takeReadingEvents({ clock, pulse }: ApiServer, student: Account, events: StudyEvent[]) {
  for (const event of events) {
    const change = readingChangeSchema.safeParse(event.payload).data
    if (!change) continue
    const at = eventTime(event, clock.now())
    const book = (student.reading.books[change.book_ref] ??= { volumes: {}, rounds: {}, position: null })
    lay((book.volumes[change.volume] ??= {}), change.pages, at)
    lay(book.rounds, change.rounds, at)
    if (change.position) move(book, change.position, at)
  }
  pulse.raise(student, 'reading')
}

/** The later change wins; of two from the same moment the one that counts more. */
function lay(onto: Record<string, Timed>, counts: ReadCounts, at: number) {
  for (const [key, count] of Object.entries(counts)) {
    const [before, setAt] = onto[key] ?? [0, Number.NEGATIVE_INFINITY]
    if (at > setAt || (at === setAt && count > before)) onto[key] = [Math.round(count), at]
  }
}

function move(book: ReadBook, { volume, page, furthest }: PositionChange, at: number) {
  const known = book.position
  const furthestOfAll = { ...known?.furthest }
  for (const [key, reached] of Object.entries(furthest)) {
    furthestOfAll[key] = Math.max(furthestOfAll[key] ?? 0, reached)
  }
  const latest = known && known.at > at ? known : { volume, page, at }
  book.position = { ...latest, furthest: furthestOfAll }
}
