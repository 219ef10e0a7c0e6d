/*
 * Runs downloads from a stubbed fetch through to the stored file, and checks both what was stored
 * and which byte ranges were asked for. The fake server answers from the shared variables below,
 * so a test steers it by setting them before a request starts, then lets the open answer finish or
 * fail by hand. Tests use the same file id and database, which is why each one ends by emptying
 * the device.
 */
import { Blob as StorableBlob } from 'node:buffer'
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { callLibraryDatabase } from '../libraryDatabase'
import { catalogResourceSchema } from '../libraryRecords'
import { deleteSavedFile, getSavedBlob, getSavedFile, wipeOfflineLibrary } from '../offlineFiles'
import { makeFile } from '../testBooks'
import { downloadAndSave } from './fileDownload'
import { useResourceBlobUrl, useSourceProgress } from './useResourceBlobUrl'

/**
 * The size matches the text: 'first words.' and 'other words!' are both 12 bytes long, so a cut at
 * 5 leaves 7 to fetch.
 */
const book = catalogResourceSchema.parse(makeFile('book', { byte_size: 12 }))
const cutAt = 5

let requested: string[]
let served: { version: string; text: string; takesRanges: boolean }
/** The answer stops there until `sendRest` is called. */
let stopsAt: number | null
let sendRest: () => void
let cutLine: () => void

beforeEach(() => {
  requested = []
  served = { version: 'catalog:1', text: 'first words.', takesRanges: true }
  stopsAt = null
  // The test page's own blobs cannot be stored.
  vi.stubGlobal('Blob', StorableBlob)
  // The address carries the blob's size, so 'blob:12' in a result shows that the whole file was
  // put together.
  vi.spyOn(URL, 'createObjectURL').mockImplementation(blob => `blob:${(blob as Blob).size}`)
  vi.stubGlobal('fetch', async (_: string, { headers, signal }: { headers: Headers; signal: AbortSignal }) => {
    const range = headers.get('Range')
    requested.push(range ?? 'all')
    // For 'bytes=5-' this gives 5, so the answer is a 206 with the last 7 bytes and a
    // Content-Length of 7. The download accepts it as the rest because 5 + 7 is the known total of
    // 12.
    const from = served.takesRanges ? Number(range?.match(/\d+/)?.[0] ?? 0) : 0
    const bytes = new TextEncoder().encode(served.text).subarray(from)
    const body = new ReadableStream({
      start(controller) {
        // stopsAt is read once, as the answer starts. Changing it later affects only the requests
        // that follow.
        const first = bytes.subarray(0, stopsAt ?? bytes.length)
        controller.enqueue(first)
        cutLine = () => controller.error(new TypeError('network error'))
        sendRest = () => {
          if (first.length < bytes.length) controller.enqueue(bytes.subarray(first.length))
          controller.close()
        }
        if (stopsAt === null) sendRest()
        else signal.addEventListener('abort', () => controller.error(signal.reason))
      },
    })
    const facts = { 'Content-Length': `${bytes.length}`, 'X-Resource-Version': served.version }
    return new Response(body, { status: from ? 206 : 200, headers: facts })
  })
})

afterEach(async () => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  await wipeOfflineLibrary()
  await deleteSavedFile('book')
  vi.unstubAllGlobals()
})

const textOf = async (blob: Blob | null | undefined) => blob?.text()
/**
 * The parts of an unfinished file lie in the same store as whole files, so a list of just 'book'
 * also shows that the parts were deleted.
 */
const storedKeys = () => callLibraryDatabase(['files'], 'readonly', call => call.objectStore('files').getAllKeys())

/** Leaves the first bytes of the file on the device. */
async function cutDownload() {
  stopsAt = cutAt
  const leaving = new AbortController()
  // The abort rejects this caller at once, while the shared download may still be storing its
  // parts. A later downloadAndSave for the same id waits for that to end before it starts.
  const onProgress = (received: number) => received === cutAt && leaving.abort()
  await expect(downloadAndSave(book, 1, { signal: leaving.signal, onProgress })).rejects.toThrow()
  stopsAt = null
}

test('those who ask for the same file share its download, which goes on when one of them leaves', async () => {
  stopsAt = cutAt
  const leaving = new AbortController()
  const progress = vi.fn()
  const first = downloadAndSave(book, 1, { signal: leaving.signal, onProgress: progress })
  await vi.waitFor(() => expect(progress).toHaveBeenCalledWith(cutAt, 12))
  // Both calls join the running download before their first await, so waiters remain when the
  // first one leaves and the download isn't stopped.
  const others = [downloadAndSave(book, 2), downloadAndSave(book, 3)]
  leaving.abort()
  await expect(first).rejects.toThrow()
  sendRest()
  await Promise.all(others)
  expect(requested).toEqual(['all'])
  // The file is saved for the first waiter still there, book 2, and book 3 then adds its own
  // claim.
  expect((await getSavedFile('book'))?.bookIds).toEqual([2, 3])
})

// A changed version comes back as a 206 that doesn't fit the kept bytes, so a third request asks
// for everything. A server without ranges answers 200 with the whole file, and that answer is used
// as it is.
test.each([
  ['goes on', {}, ['all', 'bytes=5-'], 'first words.'],
  [
    'begins anew with another version',
    { version: 'catalog:2', text: 'other words!' },
    ['all', 'bytes=5-', 'all'],
    'other words!',
  ],
  ['begins anew where the server sends only whole files', { takesRanges: false }, ['all', 'bytes=5-'], 'first words.'],
])('a download that was cut %s', async (_, change, requests, text) => {
  await cutDownload()
  Object.assign(served, change)
  await downloadAndSave(book, 1)
  expect(requested).toEqual(requests)
  expect(await textOf(await getSavedBlob('book'))).toBe(text)
  expect(await getSavedFile('book')).toMatchObject({ versionId: served.version, byteSize: 12 })
  expect(await storedKeys()).toEqual(['book'])
})

test('a line that is gone for some seconds costs no download', async () => {
  vi.useFakeTimers()
  stopsAt = cutAt
  const progress = vi.fn()
  const saved = vi.fn()
  downloadAndSave(book, 1, { onProgress: progress }).then(saved)
  const isAfter = (check: () => void) =>
    vi.waitFor(async () => {
      await vi.advanceTimersByTimeAsync(100)
      check()
    })
  await isAfter(() => expect(progress).toHaveBeenCalledWith(cutAt, 12))
  const online = fetch
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')))
  cutLine()
  // The outage stays within the 25 seconds of patience counted from the last byte. Tries are 2
  // seconds apart, so the 3 seconds after it leave time for another.
  await vi.advanceTimersByTimeAsync(20_000)
  vi.stubGlobal('fetch', online)
  stopsAt = null
  await vi.advanceTimersByTimeAsync(3000)
  await isAfter(() => expect(saved).toHaveBeenCalled())
  // Tries during the outage met the other stub and aren't recorded here.
  expect(requested).toEqual(['all', 'bytes=5-'])
})

test('a file that somebody else has paid for opens only for those who may read it', async () => {
  await downloadAndSave(book, 1)
  // The copy is saved before the server begins to refuse, so the two results below differ only by
  // the flag passed in.
  vi.stubGlobal('fetch', async () => new Response('{}', { status: 403 }))
  const open = async (facts: Partial<typeof book>) => {
    const { result, unmount } = renderHook(() => useResourceBlobUrl({ ...book, ...facts }, 1))
    await vi.waitFor(() => expect(result.current.ready).toBe(true))
    const { url } = result.current
    unmount()
    return url
  }
  expect(await open({ locked: true })).toBe('about:invalid')
  expect(await open({ owned: true })).toBe('blob:12')
})

/** The app's windows share the locks of the browser. */
function shareLocks() {
  const held = new Set<string>()
  const request = async (name: string, _: LockOptions, task: (lock: object | null) => Promise<unknown>) => {
    // A taken name runs the task with null at once instead of queueing, as the browser's locks do
    // with ifAvailable.
    if (held.has(name)) return task(null)
    held.add(name)
    return task({ name }).finally(() => held.delete(name))
  }
  vi.stubGlobal('navigator', Object.create(navigator, { locks: { value: { request } } }))
}

test.each([
  ['takes the file that the first has saved', false, ['all']],
  ['goes on where the first was closed', true, ['all', 'bytes=5-']],
])('a second window %s', async (_, isClosed, requests) => {
  shareLocks()
  // A fresh import has its own map of running downloads, so the two windows can meet only through
  // the locks and the database.
  vi.resetModules()
  const second = await import('./fileDownload')
  stopsAt = cutAt
  const closing = new AbortController()
  const progress = vi.fn()
  const first = downloadAndSave(book, 1, { signal: closing.signal, onProgress: progress }).catch(() => null)
  await vi.waitFor(() => expect(progress).toHaveBeenCalledWith(cutAt, 12))
  const other = second.downloadAndSave(book, 2)
  // The first answer is already held at 5 bytes, so this frees only a request by the second
  // window.
  stopsAt = null
  if (isClosed) closing.abort()
  else sendRest()
  await first
  expect(await textOf((await other).blob)).toBe('first words.')
  expect(requested).toEqual(requests)
})

test('a sign-out leaves no part of a file', async () => {
  await cutDownload()
  expect(await storedKeys()).toHaveLength(1)
  await wipeOfflineLibrary()
  expect(await storedKeys()).toEqual([])
})

test('the reader downloads a file once, and shows how much of it has come', async () => {
  stopsAt = cutAt
  const read = () => renderHook(() => useResourceBlobUrl(book, 1))
  const first = read()
  await vi.waitFor(() => expect(useSourceProgress.getState()).toEqual({ received: cutAt, total: 12 }))
  first.unmount()
  stopsAt = null
  // Both readers are mounted before the loop begins, so they share the one request for the
  // remaining bytes.
  for (const source of [read(), read()]) {
    await vi.waitFor(() => expect(source.result.current).toEqual({ url: 'blob:12', local: true, ready: true }))
    source.unmount()
  }
  expect(requested).toEqual(['all', 'bytes=5-'])
})

test('a reader that waits for its file gets it once the network is back', async () => {
  vi.useFakeTimers()
  const online = fetch
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')))
  const { result, unmount } = renderHook(() => useResourceBlobUrl(book, 1))
  const isAfter = (check: () => void) =>
    vi.waitFor(async () => {
      await act(() => vi.advanceTimersByTimeAsync(1000))
      check()
    })
  await isAfter(() => expect(useSourceProgress.getState().isSilent).toBe(true))
  expect(result.current.ready).toBe(false)
  vi.stubGlobal('fetch', online)
  await isAfter(() => expect(result.current).toMatchObject({ url: 'blob:12', ready: true }))
  unmount()
})

test('a file that does not fit on the device is shown, without another download for each look', async () => {
  // Every write fails, those of parts included, so the file survives only in memory. The second
  // look and the save after mockRestore both take it from there, which leaves a single request.
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  for (let look = 0; look < 2; look++) {
    const { result, unmount } = renderHook(() => useResourceBlobUrl(book, 1))
    await vi.waitFor(() => expect(result.current).toEqual({ url: 'blob:12', local: false, ready: true }))
    unmount()
  }
  put.mockRestore()
  await downloadAndSave(book, 1)
  expect(await textOf(await getSavedBlob('book'))).toBe('first words.')
  expect(requested).toEqual(['all'])
})
