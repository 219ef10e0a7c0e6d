import { readAsDataUrl } from '@/core/readAsDataUrl'
import type { CaptureRegion, ChatFilePart } from '@/zerivu/chat/messages'

/** A picture of a page, or of a part of it. */
export interface PageCapture {
  blob: Blob
  mediaType: string
  extension: string
  /** Where the picture was cropped from. It is only set for a crop of a page that isn't rotated. */
  region?: CaptureRegion | null
}

/**
 * Converts a capture into a chat attachment. If the volume is known, the crop's region is included, so that the tutor
 * can find that place in the book.
 */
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
