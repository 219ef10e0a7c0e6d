/*
 * Checks how `openHandoutLink` leaves the sheet's store when the list comes late, when links
 * overlap and when the server can't be reached. The tests share that one store, and `slowList`
 * lets them act while the list is still on its way.
 */
import { QueryClient } from '@tanstack/react-query'
import { expect, onTestFinished, test, vi } from 'vitest'
import { deleteCatalogCopy, fetchAndKeep } from '../data/catalogCopy'
import { handoutsQuery } from '../data/libraryQueries'
import { type HandoutEntry, handoutEntrySchema } from '../data/libraryRecords'
import { makeBook, makeFile } from '../data/testBooks'
import { openHandoutLink, useHandoutSheetStore } from './handoutSheet'

const sheet = useHandoutSheetStore.getState
const handouts = ['a', 'b'].map(id =>
  handoutEntrySchema.parse({ resource: makeFile(id), book_id: 1, book_ref: 'bio', book_label: '' }),
)

/** Returns a cache whose list of handouts is being fetched, and the function that answers it. */
function slowList() {
  const cache = new QueryClient()
  // The promise runs its callback at once, so this is set before use, which TypeScript can't tell.
  let answer!: (list: HandoutEntry[]) => void
  const list = new Promise<HandoutEntry[]>(resolve => {
    answer = resolve
  })
  // `openHandoutLink` fetches under the same key and so joins this pending request.
  void cache.prefetchQuery({ ...handoutsQuery, queryFn: () => list })
  return { cache, answer: () => answer(handouts) }
}

test('a late list does not reopen a sheet that was closed', async () => {
  const { cache, answer } = slowList()
  // Not awaited, since the sheet has to be closed before the list arrives.
  const opening = openHandoutLink(cache, 'a')
  expect(sheet().link?.status).toBe('loading')
  sheet().close()
  answer()
  await opening
  expect(sheet()).toMatchObject({ entry: null, link: null })
})

// With 'a' both links name the same handout, so comparing ids couldn't tell the old one from the
// new.
test.each(['a', 'b'])('the last link wins with its code, also when it leads to handout %s', async id => {
  const { cache, answer } = slowList()
  const openings = [openHandoutLink(cache, 'a', 'OLD'), openHandoutLink(cache, id, 'NEW')]
  answer()
  await Promise.all(openings)
  expect(sheet()).toMatchObject({ entry: { resource: { id } }, code: 'NEW', link: null })
})

test('without the server, a link still opens what is the student’s, and no other handout', async () => {
  onTestFinished(async () => {
    vi.unstubAllGlobals()
    await deleteCatalogCopy()
  })
  const handout = { handout: { price_velmor: 30 } }
  const resources = [makeFile('a', { ...handout, owned: true }), makeFile('b', { ...handout, locked: true })]
  await fetchAndKeep(async () => [makeBook({ id: 1, resources })])
  vi.stubGlobal('navigator', { onLine: false })
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')))
  const cache = new QueryClient()
  // Removes the wait before the retries.
  cache.setQueryDefaults(handoutsQuery.queryKey, { retryDelay: 0 })
  await openHandoutLink(cache, 'a')
  expect(sheet()).toMatchObject({ entry: { resource: { id: 'a' } }, link: null })
  // `b` is locked and not owned, so it is filtered out of the kept copy. The status is 'failed'
  // because no list came.
  await openHandoutLink(cache, 'b')
  expect(sheet()).toMatchObject({ entry: null, link: { status: 'failed' } })
})
