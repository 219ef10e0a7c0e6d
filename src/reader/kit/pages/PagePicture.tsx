import { PdfErrorCode, type Rect } from '@embedpdf/models'
import { type CSSProperties, useEffect, useLayoutEffect, useRef, useState } from 'react'
import type { BitmapOption } from '../engine/engineMessages'
import type { OpenPdf } from '../openPdf'
import { returnCanvas, showBitmap, takeCanvas } from './canvasPool'

interface PagePictureProps {
  pdf: OpenPdf
  pageIndex: number
  /** Picture pixels for each page unit. */
  scale: number
  /** Limits the picture to a part of the page. It is read once. */
  area?: Rect
  className: string
  style?: CSSProperties
}

/** A page as the worker draws it. The picture reaches the canvas without being copied, encoded or decoded. */
export function PagePicture({ pdf, pageIndex, scale, area, className, style }: PagePictureProps) {
  const frame = useRef<HTMLSpanElement>(null)
  const canvas = useRef<HTMLCanvasElement>(null)
  const [rect] = useState(area)

  useLayoutEffect(() => {
    const taken = takeCanvas()
    frame.current?.append(taken)
    canvas.current = taken
    return () => {
      // A picture that arrives late must not land on the page that has this canvas by then.
      canvas.current = null
      returnCanvas(taken)
    }
  }, [])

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

  return <span ref={frame} className={`block ${className}`} style={style} />
}

/** A small picture of a page that fits into its parent. */
export function PageThumbnail({ pdf, page }: { pdf: OpenPdf; page: number }) {
  const rotate = `${90 * (pdf.pages[page - 1]?.rotation ?? 0)}deg`
  const scale = 0.18 * Math.min(devicePixelRatio, 2)
  return (
    <PagePicture pdf={pdf} pageIndex={page - 1} scale={scale} className="size-full object-contain" style={{ rotate }} />
  )
}
