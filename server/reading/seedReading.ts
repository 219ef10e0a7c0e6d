import { dayMs, hourMs } from '@/core/time/durations'
import { triedMobile } from '../auth/students'
import type { ApiServer } from '../core/server'
import { findBook } from '../library/catalog'
import type { Timed } from './state'

/** How far she is in each book, and how many days ago she read in it last. */
const begun: [ref: string, share: number, daysAgo: number][] = [
  ['bio-11', 0.55, 0],
  ['phys-11', 0.5, 2],
  ['chem-11', 0.25, 9],
]

/** The tried student is well into one book, with its first chapter read twice, and has begun two more. */
export function seedReading(server: ApiServer) {
  const student = server.accounts.byMobile(triedMobile)
  if (!student) return
  for (const [ref, share, daysAgo] of begun) {
    const book = findBook(ref)
    const volume = book?.resources.find(({ id }) => id === book.volumes[0])
    if (!book || !volume?.page_count) continue

    const at = server.clock.now() - daysAgo * dayMs - hourMs
    const last = Math.ceil(volume.page_count * share)
    const repeated = share > 0.5 ? book.topics.find(topic => topic.parent_id === null) : undefined
    const pages = Array.from({ length: last }, (_, index): [string, Timed] => {
      const isRepeated = index + 1 <= (repeated?.page_end ?? 0)
      return [String(index + 1), [isRepeated ? 2 : 1, at]]
    })
    const finished = book.topics.filter(({ parent_id }) => repeated && parent_id === repeated.id)
    student.reading.books[ref] = {
      volumes: { [volume.id]: Object.fromEntries(pages) },
      rounds: Object.fromEntries(finished.map(({ id }): [string, Timed] => [id, [1, at]])),
      position: { volume: volume.id, page: last, furthest: { [volume.id]: last }, at },
    }
  }
}
