import { defineArea } from '../core/area'
import { seedReading } from './seedReading'
import type { ReadBook, Timed } from './state'

/** How far each student is in their books. Its changes come with the study events. */
export const readingArea = defineArea({
  name: 'reading',
  sections: ['reading'],
  newAccount: () => ({ books: {} }),
  populate: seedReading,
  routes: (routes, server) => {
    routes.get('/study/reading', c => {
      const { books } = server.signedIn(c).reading
      return c.json({ books: Object.entries(books).map(([ref, book]) => ({ book_ref: ref, ...answerOf(book) })) })
    })

    const answerOf = ({ volumes, rounds, position }: ReadBook) => ({
      volumes: Object.fromEntries(Object.entries(volumes).map(([volume, pages]) => [volume, countsOf(pages)])),
      rounds: countsOf(rounds),
      position: position && { ...position, at: server.clock.iso(position.at) },
    })
  },
})

const countsOf = (entries: Record<string, Timed>) =>
  Object.fromEntries(Object.entries(entries).flatMap(([key, [count]]) => (count > 0 ? [[key, count]] : [])))
