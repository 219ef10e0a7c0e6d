import { encodeOnWhite } from './encodeOnWhite'

interface NormalizedImage {
  blob: Blob
  mime: string
  /** Both are 0 when the picture could not be decoded. */
  width: number
  height: number
}

const longestSide = 1600

/** Makes a picture small enough to keep in a note. It never fails: what it can't shrink is returned as it is. */
export async function normalizeImage(file: Blob): Promise<NormalizedImage> {
  const original = { blob: file, mime: file.type || 'image/jpeg' }
  let picture: ImageBitmap
  try {
    picture = await createImageBitmap(file)
  } catch {
    return { ...original, width: 0, height: 0 }
  }
  const untouched = { ...original, width: picture.width, height: picture.height }
  const factor = Math.min(1, longestSide / Math.max(picture.width, picture.height))
  const size = { width: Math.round(picture.width * factor) || 1, height: Math.round(picture.height * factor) || 1 }
  try {
    // A GIF would lose its animation.
    if (file.type === 'image/gif') return untouched
    const jpeg = await encodeOnWhite(picture, size, 'image/jpeg', 0.82)
    return jpeg && (factor < 1 || jpeg.size < file.size) ? { blob: jpeg, mime: 'image/jpeg', ...size } : untouched
  } catch {
    return untouched
  } finally {
    picture.close()
  }
}
