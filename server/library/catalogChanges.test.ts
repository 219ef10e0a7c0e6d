import { expect, test } from 'vitest'
import { objectOf, pageIds, readPdf } from '../../scripts/books/pdfObjects'
import { triedMobile } from '../auth/students'
import { openTestApi } from '../testClient'
import { findBook } from './catalog'
import { readStoredFile } from './printedFiles'

async function student() {
  const { client, control } = openTestApi()
  const { call, signIn } = client()
  await signIn(triedMobile)
  return { control, signIn, get: async (path: string) => (await call('GET', path)).body }
}

test('a status, a version and focus rules are set by control calls, until a reset', async () => {
  const { control, signIn, get } = await student()
  const pulse = await get('me/pulse')
  await control('PATCH', 'library/books/bio-11', { status: 'updating', status_note: 'فردا' })
  await control('PATCH', 'library/resources/bio-11-pdf', { version: 'second' })
  expect(await get('me/pulse')).not.toEqual(pulse)
  const book = await get('library/books/bio-11')
  expect(book).toMatchObject({ status: 'updating', status_note: 'فردا' })
  expect(book.resources[0].version_id).toBe('catalog:second')
  // A collection holds the same file.
  expect((await get('library/books/bio-konkur')).resources[1].version_id).toBe('catalog:second')

  await control('PATCH', `accounts/${triedMobile}`, { study: { focus_rules: { block_minutes: 3 } } })
  expect((await get('study/bootstrap')).focus_rules).toMatchObject({ block_minutes: 3, lock_multiplier: 2 })

  await control('POST', 'reset')
  await signIn(triedMobile)
  const restored = await get('library/books/bio-11')
  expect([restored.status, restored.resources[0].version_id]).toEqual([
    'ready',
    findBook('bio-11')?.resources[0]?.version_id,
  ])
})

test('the large book has 300 pages and some 40 MB, and only the server that was asked lists it', async () => {
  const { control, get } = await student()
  const { body: book } = await control('POST', 'library/large-book')
  const [file] = book.resources
  expect(file.byte_size).toBeGreaterThan(38e6)
  expect([file.page_count, pageIds(readPdf(readStoredFile(file.file_name).content)).length]).toEqual([300, 300])
  expect(Math.max(...book.topics.map((topic: { page_end: number }) => topic.page_end))).toBe(300)
  expect(await get('library/books/large')).toEqual(book)
  expect((await (await student()).get('library/books/large')).error.code).toBe('NOT_FOUND')
})

test('one book holds the awkward cases', () => {
  const { volumes, topics, resources, categories } = findBook('sky-9')!
  const topic = (id: string) => topics.find(topic => topic.id === `sky-9-${id}`)!
  expect(volumes).toHaveLength(3)
  expect(topic('1-c1-2').page_start).toBe(topic('1-c1-1').page_end)
  expect(topic('2-c1-2')).toMatchObject({ page_start: null, page_end: null })
  expect(topics.filter(({ parent_id }) => parent_id === topic('2-c2').id)).toEqual([])
  expect([resources.at(-1)?.role, categories]).toEqual(['teacher_guide', []])

  const pdf = readPdf(readStoredFile('sky-9-3.pdf').content)
  const turned = pageIds(pdf).flatMap((id, index) => (objectOf(pdf, id).includes('/Rotate 90') ? index + 1 : []))
  expect(turned).toEqual([topic('3-c1-2').page_start])
  expect(pdf.objects.join('')).toContain('/Outlines')
})
