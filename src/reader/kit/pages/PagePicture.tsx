import { PdfErrorCode, type Rect } from '@embedpdf/models'
import { type CSSProperties, useEffect, useRef, useState } from 'react'
import type { BitmapOption } from '../engine/engineMessages'
import type { OpenPdf } from '../openPdf'

interface PagePictureProps {
  pdf: OpenPdf
  pageIndex: number
  /** Picture pixels for each page unit. */
  scale: number
  /** Limits the picture to a part of the page. It is read once. */
  area?: Rect
  className?: string
  style?: CSSProperties
}

/** A page as the worker draws it. The picture reaches the canvas without being copied, encoded or decoded. */
export function PagePicture({ pdf, pageIndex, scale, area, className, style }: PagePictureProps) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const [rect] = useState(area)

  useEffect(() => {
    const bitmapOption: BitmapOption = { asBitmap: true }
    // The annotations meant here are the file's own. The student's marks are another layer.
    const options = { scaleFactor: scale, dpr: 1, withAnnotations: true, ...bitmapOption }
    const task = rect
      ? pdf.render.renderPageRectRaw({ pageIndex, rect, options })
      : pdf.render.renderPageRaw({ pageIndex, options })
    task.wait(
      picture => showBitmap(canvas.current, picture as unknown as ImageBitmap),
      () => {},
    )
    return () => task.abort({ code: PdfErrorCode.Cancelled, message: 'out of view' })
  }, [pdf, pageIndex, scale, rect])

  // The garbage collector doesn't see how large a canvas is, and would let hundreds of them pile up.
  useEffect(() => {
    const element = canvas.current
    return () => releaseCanvas(element)
  }, [])

  return <canvas ref={canvas} width={0} height={0} className={className} style={style} />
}

function showBitmap(canvas: HTMLCanvasElement | null, bitmap: ImageBitmap) {
  if (!canvas) return bitmap.close()
  canvas.width = bitmap.width
  canvas.height = bitmap.height
  canvas.getContext('bitmaprenderer')?.transferFromImageBitmap(bitmap)
}

function releaseCanvas(canvas: HTMLCanvasElement | null) {
  if (!canvas?.width) return
  // Clearing fills the canvas with a blank picture of its size, so it is shrunk first.
  canvas.width = 1
  canvas.height = 1
  canvas.getContext('bitmaprenderer')?.transferFromImageBitmap(null)
}

/** A small picture of a page that fits into its parent. */
export function PageThumbnail({ pdf, page }: { pdf: OpenPdf; page: number }) {
  const rotate = `${90 * (pdf.pages[page - 1]?.rotation ?? 0)}deg`
  const scale = 0.18 * Math.min(devicePixelRatio, 2)
  return (
    <PagePicture pdf={pdf} pageIndex={page - 1} scale={scale} className="size-full object-contain" style={{ rotate }} />
  )
}
