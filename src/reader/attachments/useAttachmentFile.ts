import { useEffect, useState } from 'react'
import type { NoteAttachment } from '@/core/nav/navEntry'
import { loadNoteAsset } from '../notes/store/notesStore'
import { attachmentKind } from './attachmentKind'
import { imageToJpeg, jpegPagesToPdf } from './imagesToPdf'

type Format = 'pdf' | 'html'
type Failure = { status: 'failed'; message: string }
type AttachmentFile = { status: 'loading' } | Failure | { status: 'ready'; url: string; format: Format }

const loading: AttachmentFile = { status: 'loading' }
const failed = (message: string): Failure => ({ status: 'failed', message })

async function readAttachment({
  assetId,
  name,
  mime,
}: NoteAttachment): Promise<Failure | { blob: Blob; format: Format }> {
  const asset = await loadNoteAsset(assetId)
  if (!asset) return failed('این فایل دیگر روی دستگاه نیست.')
  const kind = attachmentKind(name, mime || asset.mime)
  if (kind === 'other') return failed('این نوع فایل در ریدر باز نمی‌شود؛ از دکمهٔ دریافت استفاده کن.')
  if (kind !== 'image') return { blob: asset.blob, format: kind }
  try {
    const pdf = jpegPagesToPdf([await imageToJpeg(asset.blob)])
    return { blob: new Blob([pdf], { type: 'application/pdf' }), format: 'pdf' }
  } catch {
    return failed('این عکس خوانده نشد.')
  }
}

/**
 * Prepares a note's file for the reader. A photo becomes a PDF file of one page, so that it can be marked like a book.
 */
export function useAttachmentFile({ assetId, name, mime }: NoteAttachment) {
  const [file, setFile] = useState(loading)
  useEffect(() => {
    let url: string | undefined
    let isWanted = true
    void readAttachment({ assetId, name, mime }).then(read => {
      if (!isWanted) return
      if ('message' in read) return setFile(read)
      url = URL.createObjectURL(read.blob)
      setFile({ status: 'ready', url, format: read.format })
    })
    return () => {
      isWanted = false
      if (url) URL.revokeObjectURL(url)
      setFile(loading)
    }
  }, [assetId, name, mime])
  return file
}
