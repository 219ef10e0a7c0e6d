/*
 * Joins the page navigator, the zoom, the tool modes and the marks of one open document into a
 * single object for the reader's interface. The navigator and the zoom keep their state in stores
 * outside React. Effects start and stop them, and the hook reads the stores to render again when
 * the page, the pairing or the zoom changes.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { useStore } from 'zustand'
import { toPageCapture } from '../capture/toPageCapture'
import type { PageCapture } from '../pageCapture'
import type { ReaderToolId } from '../state/readerTools'
import { spreadPages } from '../state/spread'
import type { ToolStyle } from '../state/toolStyle'
import { useMarks } from './marks/useMarks'
import { useToolModes } from './marks/useToolModes'
import type { OpenPdf } from './openPdf'
import { createPageNavigator } from './view/pageNavigator'
import { createPageZoom } from './view/pageZoom'

interface ControllerOptions {
  tool: ReaderToolId
  style: ToolStyle
  initialPage: number | null
  /**
   * A new value jumps to initialPage again, even if that page is the same as before.
   */
  jumpKey: unknown
  onCapture: (capture: PageCapture, page: number) => void
  onErased: () => void
}

export type ReaderController = ReturnType<typeof useReaderController>

/** Turns the reader's tools into modes of the viewer, and offers what the viewer can do as plain operations. */
export function useReaderController(pdf: OpenPdf, options: ControllerOptions) {
  const { tool, style, initialPage, jumpKey, onCapture, onErased } = options
  // Both are created once per mount and stay bound to the pdf of the first render.
  const [view] = useState(() => ({ pages: createPageNavigator(pdf, initialPage), zoom: createPageZoom(pdf) }))
  const { pages, zoom } = view
  useEffect(() => pages.start(), [pages])
  useEffect(() => zoom.start(), [zoom])
  // The zoom's first fit runs from a timer, after this effect. The page is therefore held, not
  // just scrolled to, and the hold jumps again when the fit changes the zoom.
  useEffect(() => {
    if (initialPage) pages.holdPage(initialPage)
  }, [pages, initialPage, jumpKey])

  useToolModes(pdf, tool, style)
  const marks = useMarks(pdf, tool, style, onErased)

  // The subscription below lasts as long as the pdf, yet calls the onCapture of the latest render.
  const handOverCapture = useEffectEvent(onCapture)
  useEffect(
    () =>
      pdf.capture.onCaptureArea(({ blob, pageIndex, rect }) =>
        handOverCapture(toPageCapture(blob, pageIndex + 1, rect, pdf.pages[pageIndex]), pageIndex + 1),
      ),
    [pdf],
  )

  const { page, grouping } = useStore(pages.store)
  // Rounding inside the selector spares renders: going from 1.231 to 1.234 stays at 123.
  const zoomPercent = useStore(zoom.store, ({ level }) => Math.round(100 * level))
  const totalPages = pdf.pages.length
  return {
    ...marks,
    /** The page layers take this. */
    view,
    page,
    totalPages,
    shownPages: spreadPages(page, grouping, totalPages),
    spreadGrouping: grouping,
    setSpreadGrouping: pages.setSpreadGrouping,
    goToPage: pages.goToPage,
    turn: pages.turn,
    zoomPercent,
    zoomIn: zoom.zoomIn,
    zoomOut: zoom.zoomOut,
    fitWidth: zoom.fitWidth,
    fitPage: zoom.fitPage,
  }
}
