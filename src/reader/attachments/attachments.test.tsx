import { renderHook, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { saveNoteAsset } from '../notes/store/notesStore'
import { attachmentKind } from './attachmentKind'
import { jpegPagesToPdf } from './imagesToPdf'
import { useAttachmentFile } from './useAttachmentFile'

test.each([
  ['scan.PDF', '', 'pdf'],
  ['page.htm', 'application/octet-stream', 'html'],
  ['page', 'text/html; charset=utf-8', 'html'],
  ['board.JPG', '', 'image'],
  ['board.png', 'application/pdf', 'pdf'],
  ['essay.docx', 'application/msword', 'other'],
  ['pdf', '', 'other'],
])('%s of the type "%s" is %s', (name, mime, kind) => {
  expect(attachmentKind(name, mime)).toBe(kind)
})

test.each([0, 3])('the table of a PDF file of %i pages points at the first byte of each object', count => {
  const jpeg = Uint8Array.of(0xff, 0xd8, 0xc3, 0x0a, 0xff, 0xd9)
  const bytes = jpegPagesToPdf(Array.from({ length: count }, () => ({ jpeg, width: 1200, height: 900 })))
  // One character stands for one byte, so that positions in the text are offsets in the file.
  const file = String.fromCharCode(...bytes)
  const table = file.slice(Number(/startxref\n(\d+)\n%%EOF\n$/.exec(file)![1]))
  const objects = [...table.matchAll(/(\d{10}) 00000 n \n/g)].map(
    ([, offset]) => file.slice(Number(offset)).split('\n')[0],
  )

  expect(table.startsWith(`xref\n0 ${3 + 3 * count}\n`)).toBe(true)
  expect(objects).toEqual(Array.from({ length: 2 + 3 * count }, (_, index) => `${index + 1} 0 obj`))
  expect(file.split('/MediaBox [0 0 595 446]')).toHaveLength(count + 1)
  expect(file.split(`/Length 6 >>\nstream\n${String.fromCharCode(...jpeg)}\nendstream`)).toHaveLength(count + 1)
})

test.each([
  ['gone', 'a.pdf', 'دیگر روی دستگاه نیست'],
  ['kept', 'a.docx', 'در ریدر باز نمی‌شود'],
  ['kept', 'broken.jpg', 'این عکس خوانده نشد'],
])('the %s file %s says why it does not open', async (assetId, name, reason) => {
  await saveNoteAsset({ id: 'kept', blob: new Blob(['x']), mime: 'application/octet-stream', name })
  const { result } = renderHook(() => useAttachmentFile({ assetId, name, mime: '' }))
  await waitFor(() => expect(result.current).toEqual({ status: 'failed', message: expect.stringContaining(reason) }))
})
