/*
 * Draws a read-only PDF as a scrolling, zoomable column of pages, and tells its owner which page
 * is current. The hook creates the zoom and follows the scroll position, and the component takes a
 * zoom as a prop. Each page then reads its size, picture scale and stillness from that zoom's
 * store, so a zoom reaches the pages without passing through their props.
 */
import { Rotate } from '@embedpdf/plugin-rotate/react'
import { Scroller } from '@embedpdf/plugin-scroll/react'
import { Viewport } from '@embedpdf/plugin-viewport/react'
import { ZoomGestureWrapper } from '@embedpdf/plugin-zoom/react'
import { memo, useEffect, useState } from 'react'
import { useStore } from 'zustand'
import type { OpenPdf } from '../openPdf'
import { createPageZoom, type PageZoom } from '../view/pageZoom'
import { PagePicture } from './PagePicture'
import { PageTiles } from './PageTiles'
import styles from './pageLayers.module.css'

/** Returns the current page and the zoom of a document that is shown by `PlainPages`. */
export function usePlainPages(pdf: OpenPdf) {
  // Kept in state, so that each render gets the same store and the effect below doesn't start
  // again.
  const [zoom] = useState(() => createPageZoom(pdf))
  const [page, setPage] = useState(1)
  useEffect(() => zoom.start(), [zoom])
  useEffect(() => pdf.scroll.onPageChange(({ pageNumber }) => setPage(pageNumber)), [pdf])
  return { page, totalPages: pdf.pages.length, zoom }
}

interface PlainPagesProps {
  pdf: OpenPdf
  zoom: PageZoom
}

/** A document that can only be scrolled and zoomed. It has no text to select and takes no marks. */
export function PlainPages({ pdf, zoom }: PlainPagesProps) {
  return (
    <div className="absolute inset-0">
      <Viewport documentId={pdf.id} dir="ltr" className={styles.stage}>
        <ZoomGestureWrapper documentId={pdf.id} enableWheel={false}>
          <Scroller
            documentId={pdf.id}
            renderPage={({ pageIndex }) => <PlainPage pdf={pdf} zoom={zoom} pageIndex={pageIndex} />}
          />
        </ZoomGestureWrapper>
      </Viewport>
    </div>
  )
}

const PlainPage = memo(function PlainPage({ pdf, zoom, pageIndex }: PlainPagesProps & { pageIndex: number }) {
  // The whole state is read, so each change in the store draws the page again despite `memo`. A
  // page 600 units wide at level 1.5 gets a box of 900 pixels.
  const { level, pictureScale, isStill } = useStore(zoom.store)
  const { width, height } = pdf.pages[pageIndex]!.size
  return (
    <Rotate documentId={pdf.id} pageIndex={pageIndex}>
      <div className={styles.page} style={{ position: 'relative', width: width * level, height: height * level }}>
        <PagePicture pdf={pdf} pageIndex={pageIndex} scale={pictureScale} className="absolute size-full" />
        <PageTiles pdf={pdf} pageIndex={pageIndex} pictureScale={pictureScale} isStill={isStill} />
      </div>
    </Rotate>
  )
})
