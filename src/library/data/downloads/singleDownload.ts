import { create } from 'zustand'
import { trackEvent, trackImportantEvent } from '@/core/telemetry/telemetry'
import type { CatalogResource } from '../libraryRecords'
import { libraryWipe } from '../offlineFiles'
import { downloadAndSave, downloadErrorText, isCancellation, noRoomText } from './fileDownload'

export interface SingleDownloadState {
  resourceId: string
  received: number
  total: number | null
}

/** The download of a single file. Only one runs at a time, and it continues when its page is left. */
export const useFileDownload = create(() => ({
  progress: null as SingleDownloadState | null,
  /** The error names its file, so that only that file's book shows it. */
  error: null as { resourceId: string; message: string } | null,
}))
const { setState } = useFileDownload

let running: AbortController | null = null

export async function startFileDownload(resource: CatalogResource, bookId: number) {
  if (running) return
  running = new AbortController()
  const { id: resourceId, byte_size } = resource
  const show = (received: number, total: number | null) =>
    setState({ progress: { resourceId, received, total: total ?? byte_size }, error: null })
  show(0, null)
  trackEvent('download_file_start')

  let message: string | null = null
  try {
    const { entry } = await downloadAndSave(resource, bookId, { signal: running.signal, onProgress: show })
    if (entry) trackEvent('download_file_done')
    else message = noRoomText
  } catch (error) {
    if (!isCancellation(error)) message = downloadErrorText()
  }
  if (message) trackImportantEvent('download_file_failed')
  running = null
  setState({ progress: null, error: message ? { resourceId, message } : null })
}

libraryWipe.subscribe(() => running?.abort())
