import { beforeEach, expect, test, vi } from 'vitest'
import { ApiError } from '@/core/api/apiError'

/** The server's shelf; a test may hold back what it answers. */
let server: string[]
let calls: string[]
let beforeAnswer: (call: string) => unknown

beforeEach(() => {
  localStorage.clear()
  server = []
  calls = []
  beforeAnswer = () => {}
})

async function answer(path: string, { method = 'GET' } = {}) {
  const ref = path.split('/').at(-2)!
  const call = method === 'GET' ? 'GET' : `${method} ${ref}`
  calls.push(call)
  if (method !== 'GET') server = [...server.filter(id => id !== ref), ...(method === 'PUT' ? [ref] : [])]
  const book_refs = server
  await beforeAnswer(call)
  return { book_refs }
}

async function openWindow() {
  vi.resetModules()
  vi.doMock('@/core/api/apiError', () => ({ ApiError }))
  vi.doMock('@/core/api/apiFetch', () => ({ apiFetch: answer }))
  const shelf = await import('./shelf')
  shelf.setShelfOwner('student')
  return { ...shelf, ...shelf.useShelfStore.getState(), read: shelf.useShelfStore.getState }
}

/** What a browser does in the other windows. */
const tellWindows = () =>
  dispatchEvent(new StorageEvent('storage', { key: 'study-shelf', newValue: localStorage.getItem('study-shelf') }))

test('books put on the shelf while a pull is under way all stay', async () => {
  const { add, pullShelf, read } = await openWindow()
  const books = Array.from({ length: 9 }, (_, index) => `book-${index}`)
  let release = () => {}
  beforeAnswer = call => {
    if (call === 'GET' && calls.filter(made => made === 'GET').length === 1) {
      return new Promise<void>(resolve => {
        release = resolve
      })
    }
  }
  const pulled = pullShelf()
  for (const book of books) add(book)
  await vi.waitFor(() => expect(read().pending).toEqual({}))
  release()
  await pulled
  expect(read().ids).toEqual(books)
})

test('a pull keeps the order and what is pending, and takes over the rest', async () => {
  const { add, remove, pullShelf, read } = await openWindow()
  server = ['a', 'b', 'c']
  await pullShelf()
  beforeAnswer = call => {
    if (call !== 'GET') throw new ApiError(0, null, '')
  }
  remove('a')
  add('mine')
  server = ['a', 'new', 'c']
  await Promise.all([pullShelf(), pullShelf(), pullShelf()])
  expect(read()).toMatchObject({ ids: ['c', 'mine', 'new'], pending: { a: 'remove', mine: 'add' } })
  expect(calls.filter(call => call === 'GET')).toHaveLength(3)
})

test('the last of several changes wins, and a book that is gone leaves the shelf', async () => {
  const { add, toggle, read } = await openWindow()
  add('a')
  toggle('a')
  toggle('a')
  await vi.waitFor(() => expect(read().pending).toEqual({}))
  expect([read().ids, server]).toEqual([['a'], ['a']])

  beforeAnswer = () => {
    throw new ApiError(404, null, '')
  }
  add('gone')
  expect(read().ids).toEqual(['a', 'gone'])
  await vi.waitFor(() => expect(read()).toMatchObject({ ids: ['a'], pending: {} }))
})

test('a window does not write over what another one has pending', async () => {
  const one = await openWindow()
  const two = await openWindow()
  beforeAnswer = () => {
    throw new ApiError(0, null, '')
  }
  one.add('a')
  tellWindows()
  two.add('b')
  expect((await openWindow()).read()).toMatchObject({ ids: ['a', 'b'], pending: { a: 'add', b: 'add' } })
})

test('another account starts with an empty shelf and without the reading positions', async () => {
  const { add, setShelfOwner, read } = await openWindow()
  add('a')
  localStorage.setItem('study.reader.position.a', '{"page":3}')
  setShelfOwner('other')
  expect(read()).toMatchObject({ owner: 'other', ids: [], pending: {}, seeded: true, pulled: false })
  expect(localStorage.getItem('study.reader.position.a')).toBeNull()
  await vi.waitFor(() => expect(calls).toEqual(['PUT a']))
  expect(read().ids).toEqual([])
})
