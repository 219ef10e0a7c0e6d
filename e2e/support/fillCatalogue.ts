import type { Page } from 'playwright-core'
import { catalog } from '../../server/library/catalog'

const copySuffix = /-copy-\d+/

/**
 * Gives the page a catalogue of `count` books, all of them on the shelf and all for grade eleven. They are copies of the
 * sample books, whose covers they share.
 */
export async function fillCatalogue(page: Page, count: number) {
  const originals = catalog.filter(book => book.status === 'ready')
  const { placements } = originals.find(book => book.slug === 'bio-11')!
  const books = Array.from({ length: count }, (_, index) => {
    const book = originals[index % originals.length]!
    return { ...book, id: 1000 + index, slug: `${book.slug}-copy-${index}`, placements }
  })
  await page.route('**/api/v1/library/books', route => route.fulfill({ json: { books } }))
  await page.route('**/api/v1/library/shelf', route =>
    route.fulfill({ json: { book_refs: books.map(book => book.slug) } }),
  )
  await page.route(/\/api\/v1\/.*-copy-\d+/, route => {
    const url = route.request().url()
    const book = books.find(({ slug }) => url.endsWith(`/library/books/${slug}`))
    return book ? route.fulfill({ json: book }) : route.continue({ url: url.replace(copySuffix, '') })
  })
}
