import { QueryClient } from '@tanstack/react-query'
import { expect, test } from 'vitest'
import { handoutsQuery } from '../data/libraryQueries'
import { type HandoutEntry, handoutEntrySchema } from '../data/libraryRecords'
import { makeFile } from '../data/testBooks'
import { openHandoutLink, useHandoutSheetStore } from './handoutSheet'

const sheet = useHandoutSheetStore.getState
const handouts = ['a', 'b'].map(id =>
  handoutEntrySchema.parse({ resource: makeFile(id), book_id: 1, book_ref: 'bio', book_label: '' }),
)

/** Returns a cache whose list of handouts is being fetched, and the function that answers it. */
function slowList() {
  const cache = new QueryClient()
  let answer!: (list: HandoutEntry[]) => void
  const list = new Promise<HandoutEntry[]>(resolve => {
    answer = resolve
  })
  void cache.prefetchQuery({ ...handoutsQuery, queryFn: () => list })
  return { cache, answer: () => answer(handouts) }
}

test('a late list does not reopen a sheet that was closed', async () => {
  const { cache, answer } = slowList()
  const opening = openHandoutLink(cache, 'a')
  expect(sheet().link?.status).toBe('loading')
  sheet().close()
  answer()
  await opening
  expect(sheet()).toMatchObject({ entry: null, link: null })
})

test.each(['a', 'b'])('the last link wins with its code, also when it leads to handout %s', async id => {
  const { cache, answer } = slowList()
  const openings = [openHandoutLink(cache, 'a', 'OLD'), openHandoutLink(cache, id, 'NEW')]
  answer()
  await Promise.all(openings)
  expect(sheet()).toMatchObject({ entry: { resource: { id } }, code: 'NEW', link: null })
})
