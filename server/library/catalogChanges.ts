// Control calls that change the catalogue under a student's eyes. Each raises `catalog`; a reset undoes them.
//
//     PATCH /control/library/books/{ref} {status, status_note?}    sets a book's status
//     PATCH /control/library/resources/{id} {version?}             gives a file a new version; the bytes stay the same
//     POST  /control/library/large-book                            lists the 300-page book, and answers with it

import { randomUUID } from 'node:crypto'
import { z } from 'zod'
import type { CatalogBook } from '@/library/data/libraryRecords'
import type { Routes } from '../core/area'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import { catalog, findBook } from './catalog'
import { largeBook, makeLargeBook } from './largeBook'

const statusSchema = z.object({
  status: z.enum(['ready', 'preparing', 'updating']),
  status_note: z.string().nullable().default(null),
})
const versionSchema = z.object({ version: z.string().regex(/^[\w-]+$/) }).partial()

/** The catalogue as this server shows it now. */
export function catalogOf({ state }: ApiServer): CatalogBook[] {
  const { statuses, versions, lists_large_book } = state.library
  return catalog
    .filter(({ id }) => id !== largeBook.id || lists_large_book)
    .map(book => ({
      ...book,
      ...statuses[book.id],
      resources: book.resources.map(file => ({ ...file, version_id: versions[file.id] ?? file.version_id })),
    }))
}

export function catalogControl(routes: Routes, server: ApiServer) {
  routes.patch('/library/books/:ref', async c => {
    const book = findBook(c.req.param('ref'))
    if (!book) throw new Refusal(404, 'NOT_FOUND')
    server.state.library.statuses[book.id] = await readBody(c, statusSchema)
    server.pulse.raiseForAll('catalog')
    return c.json({ ok: true })
  })
  routes.patch('/library/resources/:id', async c => {
    const file = catalog.flatMap(book => book.resources).find(({ id }) => id === c.req.param('id'))
    if (!file) throw new Refusal(404, 'NOT_FOUND')
    const { version = randomUUID() } = await readBody(c, versionSchema)
    const version_id = `catalog:${version}`
    server.state.library.versions[file.id] = version_id
    server.pulse.raiseForAll('catalog')
    return c.json({ version_id })
  })
  routes.post('/library/large-book', c => {
    const book = makeLargeBook()
    server.state.library.lists_large_book = true
    server.pulse.raiseForAll('catalog')
    return c.json(book)
  })
}
