import { create } from 'zustand'
import type { CatalogResource } from '../libraryRecords'
import { getSavedFile, libraryWipe, needsFreshHtml } from '../offlineFiles'
import { downloadAndSave, isCancellation } from './fileDownload'

export interface OpenerState {
  phase: 'idle' | 'downloading' | 'opening' | 'failed'
  resourceId: string | null
  received: number
  total: number | null
  error: string | null
}

/** How long a saved page waits for its newer version to begin to arrive. */
const newerPatienceMs = 5000

const idle: OpenerState = { phase: 'idle', resourceId: null, received: 0, total: null, error: null }

/** Creates an opener, which opens one file at a time from the device, after downloading it if it is missing. */
export function createResourceOpener() {
  const useResourceOpener = create(() => idle)
  let running: AbortController | null = null

  async function open(resource: CatalogResource, bookId: number, onReady: () => void) {
    // The opener is marked as running before the first await, so that a double tap opens the file only once.
    if (running) return
    const run = new AbortController()
    running = run
    const show = (next: Partial<OpenerState>) => {
      if (running === run) useResourceOpener.setState({ ...idle, resourceId: resource.id, ...next })
    }
    const error = await provideFile(resource, bookId, run.signal, show)
    if (running !== run) return
    show(error ? { phase: 'failed', error } : { phase: 'opening' })
    running = null
    if (error) return
    onReady()
    useResourceOpener.setState(idle)
  }

  function cancel() {
    running?.abort()
    running = null
    useResourceOpener.setState(idle)
  }

  libraryWipe.subscribe(cancel)
  return { useResourceOpener, open, cancel }
}

/** Downloads the file unless the device has it. Returns the error to show, or null. */
async function provideFile(
  resource: CatalogResource,
  bookId: number,
  signal: AbortSignal,
  show: (next: Partial<OpenerState>) => void,
): Promise<string | null> {
  const saved = await getSavedFile(resource.id)
  const online = navigator.onLine !== false
  if (signal.aborted || (saved && !(online && needsFreshHtml(saved, resource)))) return null
  if (!online) return 'این کتاب روی دستگاهت نیست و اینترنت وصل نیست.'

  const showProgress = (received: number, total: number | null) =>
    show({ phase: 'downloading', received, total: total ?? resource.byte_size })
  showProgress(0, null)
  const attempt = new AbortController()
  signal.addEventListener('abort', () => attempt.abort(signal.reason))
  const patience = saved ? setTimeout(() => attempt.abort(), newerPatienceMs) : undefined
  const onProgress = (received: number, total: number | null) => {
    if (received > 0) clearTimeout(patience)
    showProgress(received, total)
  }
  const failure = await downloadAndSave(resource, bookId, { signal: attempt.signal, onProgress }).then(
    // A file that the device can't store is opened from memory.
    () => null,
    error => (isCancellation(error) ? null : 'دانلود کتاب کامل نشد؛ دوباره امتحان کن.'),
  )
  // An older copy is better than none.
  return saved ? null : failure
}
