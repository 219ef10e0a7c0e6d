import { Blob as StorableBlob } from 'node:buffer'
import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { useNavStack } from '@/core/nav/navStack'
import { toBookRecord } from '@/library/data/bookRecords'
import type { CatalogBook } from '@/library/data/libraryRecords'
import { deleteSavedFile, listSavedFiles } from '@/library/data/offlineFiles'
import { makeBook, makeFile } from '@/library/data/testBooks'
import { BookReadingProvider } from './BookReadingProvider'
import { readActionOf, useBookReading } from './bookReading'

const parts = (book: string) => [makeFile(`${book}1`), makeFile(`${book}2`)]
const one = makeBook({ id: 1, resources: parts('a') })
const other = makeBook({ id: 2, resources: parts('b') })

let requested: string[]
let answer: (id: string) => Response

beforeEach(async () => {
  for (const { id } of await listSavedFiles()) await deleteSavedFile(id)
  // The test environment's own Blob can't be stored in IndexedDB, so Node's is used.
  vi.stubGlobal('Blob', StorableBlob)
  requested = []
  answer = () => new Response('file')
  vi.stubGlobal('fetch', async (address: string) => {
    const id = /resources\/(.+)\/file$/.exec(address)![1]!
    requested.push(id)
    return answer(id)
  })
  useNavStack.setState({ stack: [{ kind: 'tab', tab: 'library' }] })
})

function openReading() {
  const { result } = renderHook(useBookReading, { wrapper: BookReadingProvider })
  return {
    current: () => result.current,
    read: (book: CatalogBook, volume: number, page: number) =>
      result.current.openAfterDownload(toBookRecord(book), book, book.resources[volume]!, page),
    action: (book: CatalogBook) => readActionOf(result.current.state, book, String(book.id)),
  }
}

const openPage = (book: CatalogBook) => useNavStack.getState().openBook(toBookRecord(book))
const top = () => useNavStack.getState().stack.at(-1)

test('another book takes the place of the one that is being downloaded, and opens where it was asked for', async () => {
  const reading = openReading()
  openPage(one)
  answer = id => new Response(id === 'a1' ? new ReadableStream() : 'file')
  await act(async () => reading.read(one, 0, 3))
  await vi.waitFor(() => expect(reading.action(one).phase).toBe('downloading'))
  openPage(other)
  await act(async () => reading.read(other, 1, 12))
  await vi.waitFor(() => expect(top()).toMatchObject({ kind: 'reader', book: { id: '2' }, page: 12, resourceId: 'b2' }))
  expect(requested).toEqual(['a1', 'b1', 'b2'])
  expect(reading.action(one).phase).toBe('idle')
})

test('a download that fails tells so on its own book alone', async () => {
  const reading = openReading()
  openPage(one)
  answer = () => new Response('', { status: 500 })
  await act(async () => reading.read(one, 0, 3))
  await vi.waitFor(() => expect(reading.action(one)).toMatchObject({ phase: 'failed', error: expect.any(String) }))
  expect(reading.action(other).phase).toBe('idle')
  expect(top()?.kind).toBe('book')
})

test('who has left the book is not taken to it when its file arrives', async () => {
  const reading = openReading()
  openPage(one)
  let arrive = () => {}
  answer = () =>
    new Response(
      new ReadableStream({
        start(controller) {
          arrive = () => controller.close()
        },
      }),
    )
  act(() => reading.current().openResource(toBookRecord(one), one.resources[0]!, 3))
  await vi.waitFor(() => expect(requested).toEqual(['a1']))
  useNavStack.getState().setTab('home')
  await act(async () => arrive())
  await vi.waitFor(() => expect(reading.action(one).phase).toBe('idle'))
  expect(top()?.kind).toBe('tab')
})
