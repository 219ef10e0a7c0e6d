import { toPersianDigits } from './persian'

export const megabyte = 1024 * 1024

/** Formats a size in kilobytes, of which there is always at least one. */
export const kilobytesText = (bytes: number) => `${toPersianDigits(Math.max(1, Math.round(bytes / 1024)))} کیلوبایت`

/** Formats a size in megabytes. Below ten it has a decimal, unless that is a zero. */
export function megabytesText(bytes: number) {
  const size = bytes / megabyte
  const rounded = size >= 10 ? Math.round(size) : Math.round(size * 10) / 10
  return `${toPersianDigits(rounded).replace('.', '٫')} مگابایت`
}
