import { useState } from 'react'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { mostPhotos, type PhotoAttachment, readPhotoPart } from '../photos'

interface AddPhotosInputs {
  files: readonly PhotoAttachment[]
  onFiles: (files: PhotoAttachment[]) => void
  onFileError: (text: string) => void
}

/** Reads picked photos into the box. `reading` is how many are still being read. */
export function useAddPhotos({ files, onFiles, onFileError }: AddPhotosInputs) {
  const [reading, setReading] = useState(0)

  // The student may remove a photo or pick more while these are read, so they join the photos of that moment.
  const join = useLatestCallback((added: PhotoAttachment[]) => {
    if (added.length) onFiles([...files, ...added].slice(0, mostPhotos))
  })

  const addPhotos = async (picked: readonly File[]) => {
    if (!picked.length) return
    const room = mostPhotos - files.length - reading
    if (room <= 0) return onFileError('با هر سؤال حداکثر ۳ عکس می‌شه فرستاد.')
    const taken = picked.slice(0, room)
    setReading(count => count + taken.length)
    const refuse = () => onFileError('فقط عکس JPEG، PNG یا WebP.')
    // Reading fails for a file that was deleted after it was picked, for example. None of the files is added then.
    const added = await readPhotos(taken, refuse).catch(() => [])
    join(added)
    setReading(count => count - taken.length)
  }

  return { addPhotos, reading }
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
