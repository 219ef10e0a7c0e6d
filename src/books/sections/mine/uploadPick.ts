import { toPersianDigits } from '@/core/format/persian'
import { imageToJpeg, jpegPagesToPdf } from '@/reader/attachments/imagesToPdf'

/** One PDF or HTML file, or pictures in the order in which they were picked. */
export type UploadPick = { kind: 'file'; files: [File] } | { kind: 'photos'; files: File[] }

export const suggestedName = (pick: UploadPick) =>
  pick.kind === 'file' ? pick.files[0].name.replace(/\.[^.]*$/, '') : 'عکس جزوه'

export function describePick(pick: UploadPick) {
  if (pick.kind === 'photos') return `${toPersianDigits(pick.files.length)} عکس، یک PDF می‌شود`
  const [{ name, type }] = pick.files
  const isHtml = /\.html?$/i.test(name) || type === 'text/html'
  return isHtml ? `${name} • صفحهٔ وب، همینجا باز می‌شود` : name
}

/** Joins pictures into one PDF, a page each. Rejects if one of them can't be read. */
export async function photosToFile(photos: readonly File[], name: string) {
  const pages = []
  // One at a time, because a few decoded photos together are more than a cheap phone's memory holds.
  for (const photo of photos) pages.push(await imageToJpeg(photo))
  return new File([jpegPagesToPdf(pages)], `${name || 'جزوه'}.pdf`, { type: 'application/pdf' })
}
