import { downloadFile } from '@/core/api/downloadFile'
import { clamp } from '@/core/clamp'
import { megabytesText } from '@/core/format/sizes'
import { holdPageDuring } from '@/core/pageHold'

export interface DownloadProgress {
  received: number
  /** Null while it is unknown. */
  total: number | null
}

export const downloadFraction = ({ received, total }: DownloadProgress) => (total ? clamp(received / total) : 0)

/** Returns '' for 0, which stands for an unknown size. */
export const formatMegabytes = (bytes: number) => (bytes ? megabytesText(bytes) : '')

interface MediaFile {
  url: string
  /** The expected size, or 0. */
  bytes: number
  /** Used if the answer doesn't name its type. */
  type: string
}

/** Returns true for a download that failed because its link has ended. */
export function isExpiredLink(error: unknown) {
  const { status, data } = Object(error)
  return status === 403 || Object(data).error === 'expired'
}

/** Loads a file through a signed link. */
export async function fetchMediaFile(
  { url, bytes, type }: MediaFile,
  signal: AbortSignal,
  onProgress: (progress: DownloadProgress) => void,
): Promise<Blob> {
  const download = downloadFile(signal => fetch(url, { signal }), {
    signal,
    onProgress: (received, total) => onProgress({ received, total: total ?? (bytes || null) }),
  })
  const { headers, chunks } = await holdPageDuring(download)
  return new Blob(chunks, { type: headers.get('Content-Type') ?? type })
}
