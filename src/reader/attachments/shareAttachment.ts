import { registerPlugin } from '@capacitor/core'
import { openNativeShare } from '@/core/android/nativeShare'
import type { NoteAttachment } from '@/core/nav/navEntry'
import { readAsDataUrl } from '@/core/readAsDataUrl'
import { showToast } from '@/ui/toast/toast'
import { loadNoteAsset } from '../notes/store/notesStore'

interface FileWrite {
  path: string
  directory: 'CACHE'
  /** The bytes in base 64. */
  data: string
}

const Filesystem = registerPlugin<{
  writeFile(options: FileWrite & { recursive: boolean }): Promise<{ uri: string }>
  appendFile(options: FileWrite): Promise<void>
}>('Filesystem')

/** Bytes cross the bridge to the shell as text, and a whole video at once would exhaust a small phone's memory. */
const chunkBytes = 1024 * 1024

const toBase64 = async (blob: Blob) => (await readAsDataUrl(blob)).split('base64,')[1] ?? ''

/** The name may come from a pasted block, and must not lead out of the folder. */
const safeFileName = (name: string) => name.replace(/[/\\:*?"<>|#%]|^\.+/g, '_')

async function writeToCache(blob: Blob, name: string) {
  const place = { path: `shared/${safeFileName(name)}`, directory: 'CACHE' } as const
  const chunkAt = (offset: number) => toBase64(blob.slice(offset, offset + chunkBytes))
  const { uri } = await Filesystem.writeFile({ ...place, data: await chunkAt(0), recursive: true })
  for (let offset = chunkBytes; offset < blob.size; offset += chunkBytes) {
    await Filesystem.appendFile({ ...place, data: await chunkAt(offset) })
  }
  return uri
}

let isSharing = false

/**
 * The Android web view can't save an object address, so a note's file leaves the app through the share sheet. That
 * takes only files on the disk, which is why a copy is written to the app's cache first.
 */
export async function shareAttachment({ assetId, name }: NoteAttachment) {
  // A second tap would write into the same copy.
  if (isSharing) return
  isSharing = true
  try {
    const asset = await loadNoteAsset(assetId)
    if (asset) await openNativeShare({ title: name, files: [await writeToCache(asset.blob, name)] })
    else showToast.error('این فایل دیگه روی گوشیت نیست.')
  } catch (error) {
    const isCancelled = error instanceof Error && /cancel/i.test(error.message)
    if (!isCancelled) showToast.error('فایل فرستاده نشد؛ دوباره امتحان کن.')
  } finally {
    isSharing = false
  }
}
