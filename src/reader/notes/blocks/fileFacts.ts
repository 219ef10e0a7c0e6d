import { formatPersianNumber, toPersianDigits } from '@/core/format/persian'
import { megabyte } from '@/core/format/sizes'
import { fileExtension } from '../../attachments/attachmentKind'

export type FileFamily = 'document' | 'spreadsheet' | 'archive' | 'other'

export function fileFamily(name: string, mime: string): FileFamily {
  const extension = fileExtension(name).toLowerCase()
  if (mime.includes('pdf') || ['pdf', 'doc', 'docx', 'txt', 'rtf', 'md'].includes(extension)) return 'document'
  if (['xls', 'xlsx', 'csv'].includes(extension)) return 'spreadsheet'
  return ['zip', 'rar', '7z', 'tar', 'gz'].includes(extension) ? 'archive' : 'other'
}

/** Returns the line under a file's name: its size, or its extension if the size is unknown. */
export function fileDetail(name: string, bytes: number) {
  if (bytes <= 0) return fileExtension(name)
  if (bytes < 1024) return `${formatPersianNumber(bytes)} بایت`
  if (bytes < megabyte) return `${formatPersianNumber(bytes / 1024)} کیلوبایت`
  const tenths = Math.round((bytes / megabyte) * 10)
  const fraction = tenths % 10 ? `٫${toPersianDigits(tenths % 10)}` : ''
  return `${formatPersianNumber(Math.floor(tenths / 10))}${fraction} مگابایت`
}
