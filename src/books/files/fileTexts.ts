import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { kilobytesText, megabyte, megabytesText } from '@/core/format/sizes'
import { sum } from '@/core/sum'
import type { BookDownloadSummary } from '@/library/data/downloads/bookDownloadSummary'
import type { HeroState } from '../page/heroState'

/** Always with one decimal, and never less than the smallest one, because a file of no size looks broken. */
export const formatMegabytes = (bytes: number | null) =>
  bytes ? `${toPersianDigits(Math.max(0.1, bytes / megabyte).toFixed(1))} مگابایت` : null

/** A short size for a row: small files in kilobytes, large ones without a decimal. */
export function formatFileSize(bytes: number | null) {
  if (!bytes) return null
  return bytes < megabyte ? kilobytesText(bytes) : megabytesText(bytes)
}

/** Returns null while the total is unknown. */
export const downloadPercent = ({ received, total }: { received: number; total: number | null }) =>
  total ? Math.min(100, Math.round((received / total) * 100)) : null

export const preparingText = (action: HeroState) => `آماده‌سازی کتاب، ٪${toPersianDigits(downloadPercent(action) ?? 0)}`

export function downloadButtonText({ volumes, stale }: BookDownloadSummary, download: HeroState) {
  const isMulti = volumes.length > 1
  if (download.phase === 'downloading') {
    const label = volumes.find(volume => volume.id === download.resourceId)?.label ?? 'جلدها'
    const percent = downloadPercent(download)
    return joinParts([
      isMulti ? `دریافت ${label}` : 'در حال دانلود',
      percent !== null && `٪${toPersianDigits(percent)}`,
    ])
  }
  if (stale) return 'به‌روزرسانی نسخهٔ آفلاین'
  if (!isMulti) return 'دانلود برای آفلاین'
  const sizes = volumes.filter(volume => !volume.downloaded).map(volume => volume.byteSize)
  return joinParts([
    sizes.length < volumes.length ? 'دانلود جلدهای باقی‌مانده' : 'دانلود همهٔ جلدها',
    sizes.every(size => size !== null) && formatMegabytes(sum(sizes)),
  ])
}
