type AttachmentKind = 'pdf' | 'html' | 'image' | 'other'

const imageExtensions = ['jpg', 'jpeg', 'png', 'webp', 'gif', 'bmp', 'heic', 'heif']

/** Returns what follows the last dot as it is written, or an empty text for a name without a dot. */
export const fileExtension = (name: string) => /\.([^.]*)$/.exec(name)?.[1] ?? ''

/** Phones often give a picked file no media type or a generic one, so the name counts as well. */
export function attachmentKind(name: string, mime: string): AttachmentKind {
  const extension = fileExtension(name).toLowerCase()
  if (mime.includes('pdf') || extension === 'pdf') return 'pdf'
  if (mime.startsWith('text/html') || extension === 'html' || extension === 'htm') return 'html'
  if (mime.startsWith('image/') || imageExtensions.includes(extension)) return 'image'
  return 'other'
}
