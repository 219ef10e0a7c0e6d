import { minutesSecondsText } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { kilobytesText, megabyte } from '@/core/format/sizes'

/** Formats a length or a position as minutes and seconds. */
export const formatPodcastClock = (milliseconds: number) => minutesSecondsText(Math.round(milliseconds / 1000))

/** Formats a length that can be asked for. */
export const formatPodcastLength = (seconds: number) =>
  seconds >= 60 && seconds % 60 === 0 ? `${toPersianDigits(seconds / 60)} دقیقه` : `${toPersianDigits(seconds)} ثانیه`

export function formatOfficialDuration(seconds: number) {
  if (seconds <= 0) return ''
  if (seconds < 60) return `${toPersianDigits(Math.round(seconds))} ثانیه`
  return `${toPersianDigits(Math.round(seconds / 60))} دقیقه`
}

export function formatOfficialSize(bytes: number) {
  if (bytes <= 0) return ''
  if (bytes < megabyte) return kilobytesText(bytes)
  const size = (bytes / megabyte).toFixed(1).replace(/\.0$/, '').replace('.', '٫')
  return `${toPersianDigits(size)} مگابایت`
}

/** Chooses one of three colours, always the same for one podcast. */
export function podcastTone(id: string) {
  let hash = 0
  for (let index = 0; index < id.length; index++) hash = (31 * hash + id.charCodeAt(index)) | 0
  return Math.abs(hash) % 3
}
