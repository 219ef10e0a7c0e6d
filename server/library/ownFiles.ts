/*
 * Takes a student's uploaded PDF or web page, checks it against the limits and keeps it on the
 * account. Checks run from cheap to costly: the form, the count and size, then the content's
 * format and pages. The account's list changes only after the last check, so a refusal leaves it
 * as it was. Usage is summed from that list on each call, with no counter to keep in step.
 */
import { createHash, randomUUID } from 'node:crypto'
import { inflateSync } from 'node:zlib'
import type { LibraryQuota } from '@/library/data/libraryRecords'
import { Refusal } from '../core/refusal'
import type { Account } from '../core/state'
import type { OwnFile } from './state'

export const limits = { max_count: 10, max_bytes: 20_000_000, max_pages: 60 }

export const quotaOf = ({ library }: Account): LibraryQuota => ({
  used_count: library.own.length,
  used_bytes: library.own.reduce((sum, file) => sum + file.bytes, 0),
  ...limits,
})

/**
 * Only builds the refusal; the caller has to throw it.
 */
const refuse = (status: 413 | 415 | 422, code: string, detail: string) =>
  new Refusal(status, code, { body: { detail } })

export const tooLarge = () => refuse(413, 'QUOTA_EXCEEDED', 'برای این فایل جا نیست؛ یکی از جزوه‌های قبلی رو پاک کن.')

/** Keeps an uploaded file within the student's allowance. */
export async function addOwnFile(student: Account, book: string, form: FormData): Promise<OwnFile> {
  const [title, file] = [form.get('title'), form.get('file')]
  if (typeof title !== 'string' || !title.trim() || !(file instanceof File) || !file.size) {
    throw refuse(422, 'INVALID_REQUEST', 'اسم یا فایل جزوه نرسید؛ دوباره امتحان کن.')
  }
  const { used_count, used_bytes } = quotaOf(student)
  if (used_count >= limits.max_count) {
    throw refuse(413, 'QUOTA_EXCEEDED', 'جای جزوه‌هات پر شده؛ یکی رو پاک کن و دوباره امتحان کن.')
  }
  // A file that fills the allowance exactly still fits. `file.size` is enough here, so an
  // oversized file is refused before its content is read into memory.
  if (used_bytes + file.size > limits.max_bytes) throw tooLarge()

  const content = Buffer.from(await file.arrayBuffer())
  // A PDF is known by its first five bytes, whatever its name; a web page by the ending of its
  // name.
  const isPdf = content.subarray(0, 5).toString('latin1') === '%PDF-'
  if (!isPdf && !/\.html?$/i.test(file.name)) {
    throw refuse(415, 'UNKNOWN_FORMAT', 'فقط PDF و صفحهٔ وب رو می‌شه اضافه کرد.')
  }
  const pages = isPdf ? countPages(content) : null
  // Null, for a web page or a PDF whose pages can't be counted, passes. So do 60 pages, but not
  // 61.
  if (pages && pages > limits.max_pages) {
    throw refuse(413, 'TOO_MANY_PAGES', 'این فایل خیلی صفحه داره؛ چند تکه‌اش کن و دوباره بفرست.')
  }
  const added: OwnFile = {
    id: `own-${randomUUID()}`,
    book,
    title: title.trim(),
    file_name: file.name,
    format: isPdf ? 'pdf' : 'html',
    pages,
    bytes: content.length,
    version: createHash('sha256').update(content).digest('hex').slice(0, 12),
    content: content.toString('base64'),
  }
  student.library.own.push(added)
  return added
}

/** Null when the file does not tell: newer ones pack their pages' records together. */
function countPages(pdf: Buffer): number | null {
  // Latin-1 gives one character per byte, so a packed stream can be turned back into its exact
  // bytes below.
  const text = pdf.toString('latin1')
  const packed = [...text.matchAll(/\/Type\s*\/ObjStm[\s\S]*?stream\r?\n([\s\S]*?)endstream/g)].map(
    ([, stream = '']) => {
      try {
        return inflateSync(Buffer.from(stream, 'latin1'), { maxOutputLength: 5_000_000 }).toString('latin1')
      } catch {
        // A stream that won't unpack, or that grows past 5,000,000 bytes, adds no pages instead of
        // failing the upload.
        return ''
      }
    },
  )
  return [text, ...packed].join('\n').match(/\/Type\s*\/Page\b/g)?.length ?? null
}
