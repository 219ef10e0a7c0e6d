import type { CaptureRegion, ChatFilePart } from '@/zerivu/entry/tutorProps'

/** A picture of a page, or of a part of it. */
export interface PageCapture {
  blob: Blob
  mediaType: string
  extension: string
  /** Of a part that was cut from a page that isn't turned. */
  region?: CaptureRegion | null
}

/** The capture as it goes to the tutor, who can look its place up where the volume is known. */
export async function captureToChatFile(
  { blob, mediaType, extension, region }: PageCapture,
  bookRef: string,
  page: number,
  volumeId: string | null,
): Promise<ChatFilePart> {
  return {
    type: 'file',
    mediaType,
    filename: `${bookRef}-page-${page}.${extension}`,
    url: await readAsDataUrl(blob),
    ...(region && volumeId && { providerMetadata: { velmor: { crop: { ...region, resourceId: volumeId } } } }),
  }
}

const readAsDataUrl = (blob: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(blob)
  })
