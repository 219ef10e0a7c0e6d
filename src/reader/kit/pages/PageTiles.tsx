import type { Tile } from '@embedpdf/plugin-tiling'
import { useEffect, useState } from 'react'
import type { OpenPdf } from '../openPdf'
import { PagePicture } from './PagePicture'

interface PageTilesProps {
  pdf: OpenPdf
  pageIndex: number
  /** The scale of the whole picture below the tiles. */
  pictureScale: number
  isStill: boolean
}

/** The sharp pictures of the parts of a page that are in view. They are asked for only while the scrolling rests. */
export function PageTiles({ pdf, pageIndex, pictureScale, isStill }: PageTilesProps) {
  const [tiles, setTiles] = useState<Tile[]>([])
  useEffect(() => {
    if (isStill) return pdf.tiling.onTileRendering(byPage => setTiles(byPage[pageIndex] ?? []))
  }, [pdf, pageIndex, isStill])

  const page = pdf.pages[pageIndex]!.size
  const percent = (length: number, whole: number) => `${(100 * length) / whole}%`
  return tiles
    .filter(tile => !tile.isFallback && tile.srcScale * devicePixelRatio > pictureScale)
    .map(({ id, srcScale, pageRect }) => (
      <PagePicture
        key={id}
        pdf={pdf}
        pageIndex={pageIndex}
        scale={srcScale * devicePixelRatio}
        area={pageRect}
        className="pointer-events-none absolute"
        style={{
          left: percent(pageRect.origin.x, page.width),
          top: percent(pageRect.origin.y, page.height),
          width: percent(pageRect.size.width, page.width),
          height: percent(pageRect.size.height, page.height),
        }}
      />
    ))
}
