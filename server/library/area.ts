import { z } from 'zod'
import { defineArea } from '../core/area'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { coverFile, findBook } from './catalog'
import { catalogControl, catalogOf } from './catalogChanges'
import { linkedStudent, linkTo, sendPart, streamFile } from './fileAnswers'
import { redeemCode, unlockHandout } from './handouts'
import { addOwnFile, limits, quotaOf, tooLarge } from './ownFiles'
import { readStoredFile } from './printedFiles'
import { bookFor, findResource, handoutsFor, ownResource } from './studentCatalog'

const bookOf = (server: ApiServer, ref: string) => {
  const id = findBook(ref)?.id
  const book = catalogOf(server).find(book => book.id === id)
  if (!book) throw new Refusal(404, 'NOT_FOUND')
  return { ...book, slug: book.slug ?? String(book.id) }
}

function readableResource(server: ApiServer, student: Account, id: string) {
  const resource = findResource(server, student, id)
  if (!resource) throw new Refusal(404, 'NOT_FOUND')
  if (resource.locked) throw new Refusal(403, 'HANDOUT_LOCKED')
  return resource
}

export const libraryArea = defineArea({
  name: 'library',
  sections: ['catalog', 'shelf'],
  seed: () => ({
    codes: {
      'ASAB-7K2M': { resource: 'bio-11-handout-1', used_by: null },
      'ASAB-9Q4T': { resource: 'bio-11-handout-1', used_by: null },
      'IMENI-3XWD': { resource: 'bio-11-handout-5', used_by: null },
    },
    statuses: {},
    versions: {},
    lists_large_book: false,
  }),
  newAccount: () => ({ shelf: [], unlocked: [], own: [], stall_after: null }),
  // Students who are past onboarding have the books of their grade and major.
  populate: server => {
    for (const { profile, library } of server.accounts.all()) {
      const fits = catalogOf(server).filter(book =>
        book.placements.some(
          place => place.grade_id === profile.grade_id && (!place.major_id || place.major_id === profile.major_id),
        ),
      )
      library.shelf = fits.slice(0, 6).map(book => book.slug ?? String(book.id))
    }
  },
  control: catalogControl,
  routes: (routes, server) => {
    const { pulse } = server

    routes.get('/library/books', c => {
      const student = server.signedIn(c)
      return c.json({ books: catalogOf(server).map(book => bookFor(student, book)) })
    })
    routes.get('/library/books/:ref', c => c.json(bookFor(server.signedIn(c), bookOf(server, c.req.param('ref')))))
    routes.get('/library/handouts', c => c.json({ handouts: handoutsFor(server, server.signedIn(c)) }))

    // Covers are no secret, and an image cannot renew a session.
    routes.get('/library/books/:ref/cover', c => {
      const book = bookOf(server, c.req.param('ref'))
      if (!book.has_cover) throw new Refusal(404, 'NO_COVER')
      const width = Number(c.req.query('w') ?? 720) <= 360 ? 360 : 720
      const isLasting = c.req.query('v') === book.cover_version
      return c.body(readStoredFile(coverFile(book.slug, width)).content, 200, {
        'Content-Type': 'image/webp',
        'Cache-Control': isLasting ? 'public, max-age=31536000, immutable' : 'no-cache',
      })
    })

    routes.get('/library/shelf', c => c.json({ book_refs: server.signedIn(c).library.shelf }))
    routes.on(['PUT', 'DELETE'], '/library/books/:ref/shelf', c => {
      const student = server.signedIn(c)
      const { library } = student
      const { slug } = bookOf(server, c.req.param('ref'))
      const wanted = c.req.method === 'PUT'
      if (wanted !== library.shelf.includes(slug)) {
        library.shelf = wanted ? [...library.shelf, slug] : library.shelf.filter(ref => ref !== slug)
        pulse.raise(student, 'shelf')
      }
      return c.json({ book_refs: library.shelf })
    })

    routes.get('/library/quota', c => c.json(quotaOf(server.signedIn(c))))
    routes.post('/library/books/:ref/notes', async c => {
      const student = server.signedIn(c)
      const { slug } = bookOf(server, c.req.param('ref'))
      // Nobody's memory takes more than the allowance, whatever is sent.
      if (Number(c.req.header('content-length') ?? 0) > limits.max_bytes + 100_000) throw tooLarge()
      const form = await c.req.formData().catch(() => {
        throw new Refusal(400, 'INVALID_FORM')
      })
      const file = await addOwnFile(student, slug, form)
      pulse.raise(student, 'catalog')
      return c.json({ resource: ownResource(file), quota: quotaOf(student) })
    })
    routes.delete('/library/resources/:id', c => {
      const student = server.signedIn(c)
      const { library } = student
      const rest = library.own.filter(file => file.id !== c.req.param('id'))
      if (rest.length === library.own.length) throw new Refusal(404, 'NOT_FOUND')
      library.own = rest
      pulse.raise(student, 'catalog')
      return c.body(null, 204)
    })

    routes.get('/library/resources/:id/file', c => {
      const student = server.signedIn(c)
      return streamFile(c, student, readableResource(server, student, c.req.param('id')))
    })
    routes.get('/library/resources/:id/link', c => {
      const student = server.signedIn(c)
      return c.json(linkTo(server, student, readableResource(server, student, c.req.param('id'))))
    })
    routes.get('/library/resources/:id/content', c => {
      const student = linkedStudent(server, c)
      return sendPart(c, student, readableResource(server, student, c.req.param('id')))
    })

    routes.post('/library/resources/:id/unlock', c =>
      c.json(unlockHandout(server, server.signedIn(c), c.req.param('id'))),
    )
    routes.post('/library/resources/:id/redeem', async c => {
      const student = server.signedIn(c)
      const { code } = await readBody(c, z.object({ code: z.string() }))
      return c.json(redeemCode(server, student, c.req.param('id'), code))
    })
  },
})
