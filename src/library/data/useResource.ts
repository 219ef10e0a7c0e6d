/*
 * Two hooks that bring a resource's file to the reader. The opener checks the device, downloads
 * when it must and only then calls openResource, with a controller in a ref as lock and as mark of
 * the current run. The other hook turns a resource id into an address for its content and gives
 * back the object URL when the id changes or the component leaves.
 */
import { useEffect, useRef, useState } from 'react'
import { downloadAndSave, downloadResourceFile, isCancellation, noRoomText, resourceFileUrl } from './fileDownload'
import type { CatalogResource } from './libraryRecords'
import { getSavedBlob, getSavedFile, needsFreshHtml } from './offlineFiles'

export interface OpenerState {
  phase: 'idle' | 'downloading' | 'opening' | 'failed'
  resourceId: string | null
  received: number
  total: number | null
  error: string | null
}

const idle: OpenerState = { phase: 'idle', resourceId: null, received: 0, total: null, error: null }

/** Opens a file from the device, after downloading it if need be. */
export function useResourceOpener(openResource: (resource: CatalogResource) => void, onChange?: () => void) {
  const [state, setState] = useState(idle)
  const running = useRef<AbortController | null>(null)

  async function open(resource: CatalogResource, bookId: number) {
    // The mark stands before the first look into the device, so that a double tap opens once.
    if (running.current) return
    const run = new AbortController()
    running.current = run
    const show = (next: Partial<OpenerState>) => {
      if (running.current === run) setState({ ...idle, resourceId: resource.id, ...next })
    }
    const error = await provideFile(resource, bookId, run.signal, show, onChange)
    // After a cancel, or a cancel and a new open, this run no longer owns the ref and must not
    // open anything or touch the state. That is why provideFile may give null for an aborted run.
    if (running.current !== run) return
    // This has to come before the ref is cleared, since show ignores calls from a run that the ref
    // no longer holds.
    show(error ? { phase: 'failed', error } : { phase: 'opening' })
    running.current = null
    if (error) return
    openResource(resource)
    setState(idle)
  }

  function cancel() {
    running.current?.abort()
    running.current = null
    setState(idle)
  }

  return { state, open, cancel }
}

/** Sees to it that the device has the file; gives the text to show when it hasn't. */
async function provideFile(
  resource: CatalogResource,
  bookId: number,
  signal: AbortSignal,
  show: (next: Partial<OpenerState>) => void,
  onChange?: () => void,
): Promise<string | null> {
  const saved = await getSavedFile(resource.id)
  // Only an explicit false counts as offline; an environment without this property is treated as
  // online.
  const online = navigator.onLine !== false
  // A saved copy is enough when the device is offline or the copy needs no fresh HTML. Online with
  // a copy that does need it, the download below runs although the file is there.
  if (signal.aborted || (saved && !(online && needsFreshHtml(saved, resource)))) return null
  if (!online) return 'این کتاب روی دستگاهت نیست و اینترنت وصل نیست.'

  const showProgress = (received: number, total: number | null) =>
    show({ phase: 'downloading', received, total: total ?? resource.byte_size })
  showProgress(0, null)
  const failure = await downloadAndSave(resource, bookId, { signal, onProgress: showProgress }).then(
    ({ entry }) => (entry ? null : noRoomText),
    error => (isCancellation(error) ? null : 'دانلود کتاب کامل نشد؛ دوباره امتحان کن.'),
  )
  // A failed refresh still leaves the earlier copy to open, so the failure is told only when
  // nothing was saved before.
  if (failure) return saved ? null : failure
  if (!signal.aborted) onChange?.()
  return null
}

export interface ResourceSource {
  url: string | null
  /** The address is that of the saved copy. */
  local: boolean
  ready: boolean
}

/** The address that the reader shows: of the saved copy, else of one that is loaded for the while. */
export function useResourceBlobUrl(resourceId: string | null): ResourceSource {
  const [source, setSource] = useState<{ resourceId: string; url: string; local: boolean } | null>(null)

  useEffect(() => {
    if (!resourceId) return
    const leaving = new AbortController()
    let address: string | null = null

    async function load(id: string) {
      const saved = await getSavedBlob(id)
      if (leaving.signal.aborted) return
      const blob =
        saved ??
        (await downloadResourceFile(id, leaving).then(
          file => file.blob,
          () => null,
        ))
      // Checked before the object URL is made: the cleanup has already run by then and would never
      // revoke it.
      if (leaving.signal.aborted) return
      if (blob) address = URL.createObjectURL(blob)
      // Without a blob the reader gets the address from resourceFileUrl, which the cleanup has no
      // need to revoke.
      setSource({ resourceId: id, url: address ?? resourceFileUrl(id), local: saved !== null })
    }
    void load(resourceId)

    return () => {
      leaving.abort()
      if (address) URL.revokeObjectURL(address)
      setSource(null)
    }
  }, [resourceId])

  // On the first render with a new id the state still belongs to the old one. Reporting not ready
  // keeps the old file from showing under the new id.
  if (!source || source.resourceId !== resourceId) return { url: null, local: false, ready: false }
  return { url: source.url, local: source.local, ready: true }
}
