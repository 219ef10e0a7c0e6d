import type { CatalogResource } from '../libraryRecords'
import { isStaleCopy, type OfflineFileEntry } from '../offlineFiles'

/** Returns null as soon as one of the values is unknown. */
export const sumIfKnown = (values: (number | null)[]) =>
  values.reduce((sum, value) => (sum === null || value === null ? null : sum + value), 0)

/** What the device has of a book's files; null for a book without any. */
export function bookDownloadSummary(
  files: readonly CatalogResource[],
  saved: Record<string, OfflineFileEntry>,
  bookId: number,
) {
  const [first] = files
  if (!first) return null
  const volumes = files.map(file => ({
    id: file.id,
    label: file.volume_label || file.title,
    title: file.title,
    pageCount: file.page_count,
    byteSize: file.byte_size,
    indexed: file.indexed,
    downloaded: file.id in saved,
    stale: isStaleCopy(saved[file.id], file.version_id),
  }))
  return {
    id: first.id,
    title: first.title,
    kindLabel: first.kind_label,
    pageCount: sumIfKnown(volumes.map(volume => volume.pageCount)),
    byteSize: sumIfKnown(volumes.map(volume => volume.byteSize)),
    indexed: volumes.every(volume => volume.indexed),
    downloaded: volumes.every(volume => volume.downloaded),
    stale: volumes.some(volume => volume.stale),
    /** A file that another book's download brought stays with that book. */
    removable: files.some(file => saved[file.id]?.bookIds.includes(bookId)),
    volumes,
  }
}

export type BookDownloadSummary = NonNullable<ReturnType<typeof bookDownloadSummary>>
