import { type ZoomLevel, ZoomMode } from '@embedpdf/plugin-zoom'
import { createStore } from 'zustand'
import { clamp } from '@/core/clamp'
import type { OpenPdf } from '../openPdf'

const resizePauseMs = 150
/** It is longer than the longest gap between the scroll events that reach the viewer. */
const scrollPauseMs = 150

/** Returns the zoom level at which pages read well on a wide stage, or null where they simply fill its width. */
function fittedLevel(stageWidth: number, pageWidth: number, pagesAcross: number) {
  if (stageWidth < 600 || pageWidth <= 0) return null
  const room = stageWidth - 48 - (pagesAcross - 1) * 12
  return Math.max(0.1, Math.min(room / (pageWidth * pagesAcross), 760 / pageWidth))
}

export type PageZoom = ReturnType<typeof createPageZoom>

/** Fits the pages to the stage until the student zooms, and keeps them from being zoomed out to a stamp. */
export function createPageZoom(pdf: OpenPdf) {
  const { zoom, viewport } = pdf
  const store = createStore(() => ({
    level: 1,
    /** The scale of each page's whole picture. It doesn't follow the student's zoom; only the tiles do. */
    pictureScale: 1,
    /** The pages have not scrolled for a moment, so there is time for tiles and text. */
    isStill: true,
  }))
  let fitsItself = true
  let isFitting = false
  let lastMode: { mode: ZoomLevel; level: number } | null = null

  function fit() {
    const { width, clientWidth } = viewport.getMetrics()
    if (clientWidth === 0 || !(fitsItself || zoom.getState().zoomLevel === ZoomMode.Automatic)) return
    const pagesAcross = pdf.spread.getSpreadMode() === 'none' ? 1 : 2
    const level = fittedLevel(
      width,
      pdf.scroll.getSpreadPagesWithRotatedSize()[0]?.[0]?.rotatedSize.width ?? 0,
      pagesAcross,
    )
    const topOfView = { vx: clientWidth / 2, vy: 0 }
    isFitting = true
    // The automatic level is asked for in any case, because it is the one to which zooming out snaps back.
    zoom.requestZoom(ZoomMode.Automatic, topOfView)
    if (level !== null) zoom.requestZoom(level, topOfView)
    isFitting = false
  }

  function followZoom(requested: ZoomLevel, level: number) {
    const isMode = typeof requested !== 'number'
    store.setState(isMode || isFitting ? { level, pictureScale: level } : { level })
    if (isMode) lastMode = { mode: requested, level }
    if (isMode || isFitting) return
    fitsItself = false
    if (lastMode && level < 0.98 * Math.min(lastMode.level, 1)) zoom.requestZoom(lastMode.level > 1 ? 1 : lastMode.mode)
  }

  function requestMode(mode: ZoomMode) {
    fitsItself = false
    zoom.requestZoom(mode)
  }

  return {
    store,
    zoomIn: zoom.zoomIn,
    zoomOut: zoom.zoomOut,
    fitWidth: () => requestMode(ZoomMode.FitWidth),
    fitPage: () => requestMode(ZoomMode.FitPage),
    /** Zooms round a point of the stage. The package's own wheel zoom takes one notch of a mouse for a hundred. */
    zoomByWheel(deltaY: number, vx: number, vy: number) {
      zoom.requestZoom(store.getState().level * Math.exp(-clamp(deltaY, -20, 20) / 100), { vx, vy })
    },
    /** Follows the stage, the pairing and the scrolling. Returns its cleanup. */
    start() {
      let resizeTimer: ReturnType<typeof setTimeout> | undefined
      let scrollTimer: ReturnType<typeof setTimeout> | undefined
      let stageWidth = 0
      const followStage = () => {
        const { width } = viewport.getMetrics()
        if (width === stageWidth) return
        clearTimeout(resizeTimer)
        // No page is shown before the first fit, so that one doesn't wait.
        resizeTimer = setTimeout(fit, stageWidth === 0 ? 0 : resizePauseMs)
        stageWidth = width
      }
      const stops = [
        zoom.onZoomChange(({ level, newZoom }) => followZoom(level, newZoom)),
        pdf.all.viewport.onViewportResize(followStage),
        pdf.spread.onSpreadChange(fit),
        viewport.onScrollChange(() => {
          if (store.getState().isStill) store.setState({ isStill: false })
          clearTimeout(scrollTimer)
          scrollTimer = setTimeout(() => store.setState({ isStill: true }), scrollPauseMs)
        }),
      ]
      followStage()
      return () => {
        for (const stop of stops) stop()
        clearTimeout(resizeTimer)
        clearTimeout(scrollTimer)
      }
    },
  }
}
