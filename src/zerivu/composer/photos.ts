import { toPersianDigits } from '@/core/format/persian'
import { kilobytesText, megabyte } from '@/core/format/sizes'
import { readAsDataUrl } from '@/core/readAsDataUrl'
import { encodeOnWhite } from '@/reader/capture/encodeOnWhite'
import type { ChatFilePart } from '../chat/messages'

/** A photo that goes with the next question. */
export interface PhotoAttachment {
  part: ChatFilePart
  /** The estimated size of the picture. */
  bytes: number
  /** The line under the thumbnail. */
  label: string
}

export const mostPhotos = 3
export const tooManyPhotos = 'با هر سؤال حداکثر ۳ عکس می‌شه فرستاد.'
export const photoTypes = ['image/jpeg', 'image/png', 'image/webp']
const longestSide = 1600

/** Makes a picked file ready to be sent. Returns null for a file that is no photo, and fails if it can't be read. */
export async function readPhotoPart(file: File): Promise<PhotoAttachment | null> {
  if (!photoTypes.includes(file.type)) return null
  const original = await readAsDataUrl(file)
  // The server may know what to do with a picture that this browser can't draw.
  const url = await downscalePhoto(original, file.type).catch(() => original)
  const mediaType = photoTypes.find(type => url.startsWith(`data:${type}`)) ?? 'image/jpeg'
  const part: ChatFilePart = { type: 'file', mediaType, filename: file.name, url }
  return { part, bytes: estimateDataUrlBytes(url), label: photoLabel(part) }
}

/** A photo that the reader prepared. It is as small as it should be already. */
export const photoFromReader = (part: ChatFilePart, page: number | null): PhotoAttachment => ({
  part,
  bytes: estimateDataUrlBytes(part.url),
  label: photoLabel(part, page),
})

/** Shrinks a large photo, so that it neither fills the memory nor takes minutes to send. */
async function downscalePhoto(url: string, mediaType: string): Promise<string> {
  const picture = new Image()
  picture.src = url
  await picture.decode()
  const { naturalWidth: width, naturalHeight: height } = picture
  const size = photoSize(width, height)
  if (size.width === width && size.height === height) return url
  const blob = await encodeOnWhite(picture, size, mediaType === 'image/png' ? 'image/png' : 'image/jpeg', 0.86)
  return blob ? readAsDataUrl(blob) : url
}

export function photoSize(width: number, height: number) {
  const scale = Math.min(1, longestSide / Math.max(width, height))
  // A very long and thin picture must keep at least one line of pixels.
  return { width: Math.round(width * scale) || 1, height: Math.round(height * scale) || 1 }
}

/** Without a page, it is read from the name that the reader gives to its captures. */
export function photoLabel({ filename }: Pick<ChatFilePart, 'filename'>, page = pageInName(filename)) {
  return page === null ? 'عکس سؤال' : `برش صفحهٔ ${toPersianDigits(page)}`
}

function pageInName(name: string): number | null {
  const digits = /-page-(\d+)\./.exec(name)?.[1]
  return digits ? Number(digits) : null
}

export const estimateDataUrlBytes = (url: string) => Math.floor((3 * (url.length - (url.indexOf(',') + 1))) / 4)

export function photoSizeText(bytes: number) {
  if (bytes < megabyte) return kilobytesText(bytes)
  return `${toPersianDigits((bytes / megabyte).toFixed(1))} مگابایت`
}
