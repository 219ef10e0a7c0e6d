import { clamp } from '@/core/clamp'
import type { Size } from '../marks/annotationRecord'
import type { PageCapture } from '../pageCapture'

/** A rectangle in page units. */
export interface PageArea {
  origin: { x: number; y: number }
  size: Size
}

interface PageShape {
  size: Size
  rotation?: number
}

export function toPageCapture(blob: Blob, filePage: number, area: PageArea, page: PageShape | undefined): PageCapture {
  const mediaType = blob.type || 'image/png'
  const box = page && boxOnPage(area, page)
  return { blob, mediaType, extension: mediaType.split('/')[1] || 'png', ...(box && { region: { filePage, box } }) }
}

/**
 * Returns top, left, bottom and right in thousandths of the page, or null where the tutor couldn't find the area by
 * them.
 */
function boxOnPage({ origin, size }: PageArea, page: PageShape): [number, number, number, number] | null {
  const { width, height } = page.size
  if (!width || !height || page.rotation) return null
  const thousandths = (length: number, whole: number) => Math.round(1000 * clamp(length / whole))
  const top = thousandths(origin.y, height)
  const left = thousandths(origin.x, width)
  const bottom = thousandths(origin.y + size.height, height)
  const right = thousandths(origin.x + size.width, width)
  return bottom > top && right > left ? [top, left, bottom, right] : null
}
