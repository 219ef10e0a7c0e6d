import { Blob as StorableBlob } from 'node:buffer'
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { finishWipe } from '@/core/storage/unwiped'
import { catalogCopy, fetchAndKeep, readCatalogCopy } from './catalogCopy'
import {
  cancelBookDownload,
  downloadingBookId,
  removeBookDownload,
  startBookDownload,
  useBookDownload,
} from './downloads/bookDownload'
import { downloadResourceFile } from './downloads/downloadResourceFile'
import { createResourceOpener } from './downloads/resourceOpener'
import { startFileDownload, useFileDownload } from './downloads/singleDownload'
import { callLibraryDatabase } from './libraryDatabase'
import { catalogResourceSchema } from './libraryRecords'
import {
  claimSavedFile,
  deleteSavedFile,
  getSavedBlob,
  getSavedFile,
  listSavedFiles,
  releaseSavedFile,
  saveOfflineFile,
  useOfflineFiles,
  wipeOfflineLibrary,
} from './offlineFiles'
import { makeBook, makeFile } from './testBooks'

let requested: string[]
let answer: (id: string) => Response | Promise<Response>

beforeEach(() => {
  requested = []
  // The test page's own blobs cannot be stored.
  vi.stubGlobal('Blob', StorableBlob)
  answer = () => new Response('file', { headers: { 'X-Resource-Version': 'catalog:1', 'X-Resource-Pages': '7' } })
  vi.stubGlobal('fetch', async (address: string) => {
    const id = /resources\/(.+)\/file$/.exec(address)?.[1] ?? address
    requested.push(id)
    return answer(id)
  })
})

afterEach(async () => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  for (const { id } of await listSavedFiles()) await deleteSavedFile(id)
  await wipeOfflineLibrary()
})

const save = (id: string, versionId: string | null, bookId = 1) =>
  saveOfflineFile({ id, title: id, role: 'primary', versionId, byteSize: 4, pageCount: 1 }, bookId, new Blob(['file']))
const savedIds = async () => (await listSavedFiles()).map(entry => entry.id).sort()

test('a volume of two books is requested once, and stays until both are removed', async () => {
  const single = makeBook({ id: 1, resources: [makeFile('shared')] })
  const collection = makeBook({ id: 2, resources: [makeFile('shared'), makeFile('other')] })
  const { result } = renderHook(useOfflineFiles)

  await act(async () => {
    const first = startBookDownload(single)
    expect(await startBookDownload(collection)).toEqual({ status: 'busy', error: null })
    expect(await first).toEqual({ status: 'done', error: null })
  })
  await act(() => startBookDownload(collection))
  expect(requested).toEqual(['shared', 'other'])
  expect(result.current.entries.shared).toMatchObject({ bookIds: [1, 2], versionId: 'catalog:1', pageCount: 7 })
  expect(result.current.usage).toEqual({ count: 2, bytes: 8 })

  await act(() => removeBookDownload(collection))
  expect(Object.keys(result.current.entries)).toEqual(['shared'])
  expect(await (await getSavedBlob('shared'))?.text()).toBe('file')
  await act(() => removeBookDownload(single))
  expect(await getSavedBlob('shared')).toBeNull()
})

test('a book that another window has saved shows as saved once it is asked for', async () => {
  const { result } = renderHook(useOfflineFiles)
  await act(() => save('other', null))
  await callLibraryDatabase(['manifest'], 'readwrite', call =>
    call.objectStore('manifest').put({ id: 'a', bookIds: [1] }),
  )
  await act(() => startBookDownload(makeBook({ id: 1, resources: [makeFile('a')] })))
  expect(requested).toEqual([])
  expect(result.current.entries).toHaveProperty('a')
})

test('a cancelled book keeps the files that had arrived', async () => {
  const book = makeBook({ id: 1, resources: [makeFile('a'), makeFile('b'), makeFile('c')] })
  answer = id => (id === 'b' ? new Response(new ReadableStream()) : new Response('file'))
  const ended = startBookDownload(book)
  await vi.waitFor(() => expect(requested).toEqual(['a', 'b']))
  expect(downloadingBookId()).toBe(1)
  await cancelBookDownload()
  expect(await ended).toEqual({ status: 'cancelled', error: null })
  expect(useBookDownload.getState()).toEqual({ progress: null, error: null })
  expect(await savedIds()).toEqual(['a'])
})

test('a download ends after half a minute of silence, not after a long time', async () => {
  vi.useFakeTimers()
  let feed!: ReadableStreamDefaultController<Uint8Array>
  answer = () => new Response(new ReadableStream({ start: controller => void (feed = controller) }))
  const download = () => {
    const outcome = vi.fn()
    downloadResourceFile('slow').then(
      file => outcome(file.blob.size),
      error => outcome(error.name),
    )
    return outcome
  }

  const slow = download()
  for (let chunk = 0; chunk < 8; chunk++) {
    await vi.advanceTimersByTimeAsync(25_000)
    feed.enqueue(new Uint8Array(10))
  }
  await vi.advanceTimersByTimeAsync(25_000)
  feed.close()
  await vi.advanceTimersByTimeAsync(0)
  expect(slow).toHaveBeenCalledWith(80)

  const stalled = download()
  await vi.advanceTimersByTimeAsync(20_000)
  feed.enqueue(new Uint8Array(10))
  await vi.advanceTimersByTimeAsync(29_000)
  expect(stalled).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1000)
  expect(stalled).toHaveBeenCalledWith('TimeoutError')
})

test('a double tap downloads and opens once', async () => {
  const opened = vi.fn()
  const { open, useResourceOpener } = createResourceOpener()
  const file = catalogResourceSchema.parse(makeFile('a'))
  await Promise.all([open(file, 1, opened), open(file, 1, opened)])
  expect(requested).toEqual(['a'])
  expect(opened).toHaveBeenCalledTimes(1)

  // The saved book opens as it is, a saved page in its newest version, the older one when that does not arrive.
  answer = () => new Response(null, { status: 500 })
  for (const format of ['pdf', 'html'] as const) {
    await open({ ...file, format, version_id: 'catalog:2' }, 1, opened)
  }
  expect(requested).toEqual(['a', 'a'])
  expect(opened).toHaveBeenCalledTimes(3)
  await open({ ...file, id: 'b' }, 1, opened)
  expect(useResourceOpener.getState()).toMatchObject({ phase: 'failed', resourceId: 'b' })
})

test('a file that the device does not take has failed', async () => {
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  await startFileDownload(catalogResourceSchema.parse(makeFile('a')), 1)
  await startBookDownload(makeBook({ id: 1, resources: [makeFile('a')] }))
  const message = useFileDownload.getState().error?.message
  expect(message).toMatch(/^جای خالی/)
  expect(useBookDownload.getState().error).toEqual({ bookId: 1, message })
  expect(await savedIds()).toEqual([])
})

test('files that are still on their way at a sign-out are neither saved nor opened', async () => {
  const arrivals: (() => void)[] = []
  answer = () => new Promise(resolve => arrivals.push(() => resolve(new Response('file'))))
  const file = (id: string) => catalogResourceSchema.parse(makeFile(id, { own: true }))
  const opened = vi.fn()
  const downloads = [
    startBookDownload(makeBook({ id: 1, resources: [file('a')] })),
    startFileDownload(file('b'), 1),
    createResourceOpener().open(file('c'), 1, opened),
  ]
  await vi.waitFor(() => expect(arrivals).toHaveLength(3))
  await wipeOfflineLibrary()
  for (const arrive of arrivals) arrive()
  await Promise.all(downloads)
  expect(await savedIds()).toEqual([])
  expect(opened).not.toHaveBeenCalled()
})

test('claims are kept apart, and read from older records', async () => {
  await save('a', 'catalog:1', 3)
  await save('a', 'catalog:2', 4)
  await releaseSavedFile('a', 9)
  expect(await getSavedFile('a')).toMatchObject({ bookIds: [3, 4], versionId: 'catalog:2' })
  expect(await claimSavedFile('missing', 1)).toBeNull()

  const request = indexedDB.open('orvane-library')
  await new Promise(resolve => (request.onsuccess = resolve))
  const manifest = request.result.transaction('manifest', 'readwrite').objectStore('manifest')
  manifest.put({ id: 'old', bookId: 7 })
  manifest.put({ id: 'odd', bookIds: [3, 3, 'x'] })
  request.result.close()
  expect(await getSavedFile('old')).toMatchObject({ bookIds: [7], title: '', versionId: null, byteSize: 0 })
  expect((await getSavedFile('odd'))?.bookIds).toEqual([3])
})

test("signing out and in keeps the catalogue's files and none of the student's own", async () => {
  const own = makeFile('own', { own: true, version_id: 'own:1' })
  await fetchAndKeep(async () => [makeBook({ id: 1, resources: [makeFile('book'), own] })])
  await Promise.all([save('book', 'catalog:1'), save('own', 'own:1'), save('own-2', null), save('gone', 'catalog:1')])

  // One file that cannot be deleted must not keep the others.
  const remove = IDBObjectStore.prototype.delete
  vi.spyOn(IDBObjectStore.prototype, 'delete').mockImplementation(function (this: IDBObjectStore, key) {
    if (key === 'gone') throw new DOMException('broken', 'UnknownError')
    return remove.call(this, key)
  })
  await wipeOfflineLibrary()
  expect(await savedIds()).toEqual(['book', 'gone'])
  expect(await catalogCopy()).toBeNull()

  vi.restoreAllMocks()
  await save('own-3', 'own:3')
  // The wipe has failed, so the rest of it comes before the next student's first use.
  await finishWipe('orvane-library')
  expect(await savedIds()).toEqual(['book', 'gone'])
  expect(await getSavedBlob('own')).toBeNull()
})

/** The browser has lost the stored copy of the catalogue, and only says so when it is read. */
function breakCatalogCopy() {
  const { get } = IDBObjectStore.prototype
  vi.spyOn(IDBObjectStore.prototype, 'get').mockImplementation(function (this: IDBObjectStore, key) {
    if (this.name === 'books') throw new DOMException('Data lost due to missing file', 'NotReadableError')
    return get.call(this, key)
  })
}

test("a copy of the catalogue that can't be read keeps the library open, and none of the student's own files", async () => {
  await fetchAndKeep(async () => [makeBook({ id: 1 })])
  await Promise.all([save('book', 'catalog:1'), save('own', 'own:1')])
  breakCatalogCopy()
  await wipeOfflineLibrary()
  await finishWipe('orvane-library')
  expect(await savedIds()).toEqual(['book'])
})

test("a copy of the catalogue that can't be read is replaced by the next one", async () => {
  breakCatalogCopy()
  const put = vi.spyOn(IDBObjectStore.prototype, 'put')
  await fetchAndKeep(async () => [makeBook({ id: 2 })])
  await vi.waitFor(() => expect(put).toHaveBeenCalled())
  vi.restoreAllMocks()
  expect(await readCatalogCopy()).toMatchObject({ books: [{ id: 2 }] })
})
