import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { mostPhotos, type PhotoAttachment, readPhotoPart, tooManyPhotos } from '../photos'
import type { ComposerBox } from '../useComposerBox'

interface AddPhotosInputs extends Pick<ComposerBox, 'files' | 'reading' | 'setReading'> {
  onFiles: (files: PhotoAttachment[]) => void
  onFileError: (text: string) => void
}

/** Returns a function that reads picked photos into the box. */
export function useAddPhotos({ files, reading, setReading, onFiles, onFileError }: AddPhotosInputs) {
  // The student may remove a photo or pick more while these are read, so they join the photos of that moment.
  const join = useLatestCallback((added: PhotoAttachment[]) => {
    if (added.length) onFiles([...files, ...added].slice(0, mostPhotos))
  })

  return async (picked: readonly File[]) => {
    if (!picked.length) return
    const room = mostPhotos - files.length - reading
    if (picked.length > room) onFileError(tooManyPhotos)
    if (room <= 0) return
    const taken = picked.slice(0, room)
    setReading(count => count + taken.length)
    const refuse = () => onFileError('فقط عکس JPEG، PNG یا WebP.')
    // Reading fails for a file that was deleted after it was picked, for example. None of the files is added then.
    const added = await readPhotos(taken, refuse).catch(() => [])
    join(added)
    setReading(count => count - taken.length)
  }
}

async function readPhotos(files: readonly File[], onRefused: () => void) {
  const photos: PhotoAttachment[] = []
  // One after another, because a large photo takes a lot of memory while it is scaled.
  for (const file of files) {
    const photo = await readPhotoPart(file)
    if (photo) photos.push(photo)
    else onRefused()
  }
  return photos
}
