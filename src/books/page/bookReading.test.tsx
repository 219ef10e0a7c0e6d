import { Blob as StorableBlob } from 'node:buffer'
import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { useNavStack } from '@/core/nav/navStack'
import { toBookRecord } from '@/library/data/bookRecords'
import type { CatalogBook } from '@/library/data/libraryRecords'
import { deleteSavedFile, getSavedFile, listSavedFiles, wipeOfflineLibrary } from '@/library/data/offlineFiles'
import { makeBook, makeFile } from '@/library/data/testBooks'
import { cancelDownloadOf, downloadBook, openAfterDownload, openResource, useReadingState } from './bookReading'
import { readActionOf } from './heroState'

const parts = (book: string) => [makeFile(`${book}1`), makeFile(`${book}2`)]
const one = makeBook({ id: 1, resources: parts('a') })
const other = makeBook({ id: 2, resources: parts('b') })

let requested: string[]
let answer: (id: string) => Response

beforeEach(async () => {
  // The wipe stops whatever the last test left running.
  await wipeOfflineLibrary()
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
  const { result } = renderHook(useReadingState)
  return {
    current: () => result.current,
    read: (book: CatalogBook, volume: number, page: number) =>
      void openAfterDownload({ book: toBookRecord(book), resource: book.resources[volume]!, page }, book),
    action: (book: CatalogBook) => readActionOf(result.current, book, String(book.id)),
  }
}

const openPage = (book: CatalogBook) => useNavStack.getState().openBook(toBookRecord(book))
const top = () => useNavStack.getState().stack.at(-1)

test('another book takes the place of the one that is being downloaded, and opens where it was asked for', async () => {
  const reading = openReading()
  openPage(one)
  answer = id => new Response(id === 'a1' ? new ReadableStream() : 'file')
  await act(async () => reading.read(one, 0, 3))
  await vi.waitFor(() => expect(requested).toEqual(['a1']))
  expect(reading.action(one).phase).toBe('downloading')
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
  act(() => openResource({ book: toBookRecord(one), resource: one.resources[0]!, page: 3 }))
  await vi.waitFor(() => expect(requested).toEqual(['a1']))
  useNavStack.getState().setTab('home')
  await act(async () => arrive())
  await vi.waitFor(() => expect(reading.action(one).phase).toBe('idle'))
  expect(top()?.kind).toBe('tab')
})

test("a book's download button takes over from another book, whose cancel then no longer stops it", async () => {
  const reading = openReading()
  answer = () => new Response(new ReadableStream())
  act(() => void downloadBook(one))
  await vi.waitFor(() => expect(requested).toEqual(['a1']))
  act(() => void downloadBook(other))
  await vi.waitFor(() => expect(reading.current().download?.bookId).toBe(other.id))
  await act(async () => cancelDownloadOf(one))
  expect(reading.current().download?.bookId).toBe(other.id)
})

test('while a download is still ending, its book can be asked for again, and the next one can be cancelled', async () => {
  const reading = openReading()
  answer = () => new Response(new ReadableStream())
  act(() => void downloadBook(one))
  await vi.waitFor(() => expect(requested).toEqual(['a1']))
  act(() => {
    cancelDownloadOf(one)
    void downloadBook(one)
  })
  await vi.waitFor(() => expect(requested).toEqual(['a1', 'a1']))

  await act(async () => {
    const next = downloadBook(other)
    cancelDownloadOf(other)
    await next
  })
  expect(requested).toEqual(['a1', 'a1'])
  expect(reading.current().download).toBeNull()
})

test('a book that finishes downloading does not take the reader away from a file opened meanwhile', async () => {
  const reading = openReading()
  openPage(one)
  let arrive = () => {}
  const slowFile = new ReadableStream({
    start(controller) {
      arrive = () => controller.close()
    },
  })
  answer = id => new Response(id === 'a1' ? slowFile : 'file')
  await act(async () => reading.read(one, 0, 3))
  await vi.waitFor(() => expect(requested).toEqual(['a1']))
  act(() => openResource({ book: toBookRecord(one), resource: { ...one.resources[0]!, id: 'handout' }, page: null }))
  await vi.waitFor(() => expect(top()).toMatchObject({ resourceId: 'handout' }))
  await act(async () => arrive())
  await vi.waitFor(async () => expect(await getSavedFile('a2')).not.toBeNull())
  await vi.waitFor(() => expect(reading.current().download).toBeNull())
  expect(top()).toMatchObject({ resourceId: 'handout' })
})

test('a device without room for the book still shows the volume that was asked for', async () => {
  const reading = openReading()
  openPage(one)
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  await act(async () => reading.read(one, 1, 5))
  await vi.waitFor(() => expect(top()).toMatchObject({ kind: 'reader', page: 5, resourceId: 'a2' }))
  expect(requested).toEqual(['a1', 'a2'])
  put.mockRestore()
})
