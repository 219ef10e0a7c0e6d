/*
 * Saves one file at a time for a component, with its progress and last error as state. The
 * controller in the ref is both the lock and the mark of the current run: start sets it, cancel
 * aborts and clears it, and a run that ends later clears up only if the ref still holds its own
 * controller.
 */
import { useRef, useState } from 'react'
import { trackEvent, trackImportantEvent } from '@/core/telemetry/telemetry'
import { downloadAndSave, downloadErrorText, isCancellation, noRoomText } from './fileDownload'
import type { CatalogResource } from './libraryRecords'
import { deleteSavedFile } from './offlineFiles'

export interface SingleDownloadState {
  resourceId: string
  received: number
  total: number | null
}

/** Saves single files, one at a time. */
export function useFileDownload(onChange?: () => void) {
  const [state, setState] = useState<SingleDownloadState | null>(null)
  const [error, setError] = useState<string | null>(null)
  const running = useRef<AbortController | null>(null)

  async function start(resource: CatalogResource, bookId: number) {
    if (running.current) return
    const run = new AbortController()
    running.current = run
    const { id: resourceId, byte_size } = resource
    const show = (received: number, total: number | null) => {
      // Progress that arrives after a cancel is dropped, or it would bring the cleared state back.
      // An unknown total falls back to the resource's byte_size.
      if (!run.signal.aborted) setState({ resourceId, received, total: total ?? byte_size })
    }
    setError(null)
    show(0, null)
    trackEvent('download_file_start')
    const ending = await downloadAndSave(resource, bookId, { signal: run.signal, onProgress: show }).then(
      ({ entry }) => ({ cancelled: false, error: entry ? null : noRoomText }),
      error => ({ cancelled: isCancellation(error), error: downloadErrorText() }),
    )
    // After a cancel, a second start may already have put its own controller here. Clearing
    // without this check would unlock that run and hide its progress.
    if (running.current === run) {
      running.current = null
      setState(null)
    }
    if (ending.cancelled) return
    if (ending.error) {
      trackImportantEvent('download_file_failed')
      setError(ending.error)
    } else {
      trackEvent('download_file_done')
      onChange?.()
    }
  }

  function cancel() {
    running.current?.abort()
    running.current = null
    setState(null)
  }

  async function remove(resourceId: string) {
    await deleteSavedFile(resourceId)
    onChange?.()
  }

  return { state, error, start, cancel, remove }
}
