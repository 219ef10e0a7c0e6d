import type { Rect } from '@embedpdf/models'
import type { ScrollMetrics } from '@embedpdf/plugin-scroll'
import { SpreadMode } from '@embedpdf/plugin-spread'
import { createStore } from 'zustand'
import { clamp } from '@/core/clamp'
import { afterTwoFrames } from '@/ui/sheet/afterTwoFrames'
import { type SpreadGrouping, spreadPages, turnedPage } from '../../state/spread'
import { pageInView } from '../engine/pageInView'
import type { OpenPdf } from '../openPdf'

const spreadModes = { none: SpreadMode.None, odd: SpreadMode.Odd, even: SpreadMode.Even }

const checkEveryMs = 200
const mostChecks = 10
/** A page counts as reached after it was found in view this many times. */
const confirmations = 3
/** The floating page bar covers this many pixels at the bottom of the stage. */
const coveredHeight = 130

/**
 * Where several short pages fit on the screen, the viewer picks any of them as the current one, and turning a page would
 * skip some. So the page that was asked for stays current while it is as fully in view as any other.
 */
function currentPageOf({ currentPage, pageVisibilityMetrics }: ScrollMetrics, askedPage: number | null) {
  const percentOf = (page: number | null) =>
    pageVisibilityMetrics.find(({ pageNumber }) => pageNumber === page)?.visiblePercentage ?? 0
  return askedPage !== null && percentOf(askedPage) > 0.98 * percentOf(currentPage) ? askedPage : currentPage
}

export type PageNavigator = ReturnType<typeof createPageNavigator>

/** Knows the current page of an open document, and moves to others. */
export function createPageNavigator(pdf: OpenPdf, initialPage: number | null) {
  const total = pdf.pages.length
  const inBook = (page: number) => clamp(page, 1, total)
  const store = createStore(() => ({ page: inBook(initialPage || 1), grouping: 'none' as SpreadGrouping }))
  /** Is set while a page is held. */
  let stopHolding: (() => void) | null = null
  let askedPage: number | null = null

  /** Scrolls to the top of a page, or further if that would leave the given area of it out of view. */
  function scrollTo(page: number, area?: Rect) {
    const locate = (rect: Rect) => pdf.scroll.getRectPositionForPage(page - 1, rect)
    const whole = locate({ origin: { x: 0, y: 0 }, size: pdf.pages[page - 1]!.size })
    const { scrollLeft, clientWidth, clientHeight } = pdf.viewport.getMetrics()
    if (!whole || clientWidth === 0) return
    const target = area && locate(area)
    const isBelow = target && target.origin.y + target.size.height > whole.origin.y + clientHeight - coveredHeight
    pdf.jumpTo(
      target ? Math.max(0, target.origin.x + (target.size.width - clientWidth) / 2) : scrollLeft,
      isBelow ? target.origin.y + target.size.height + coveredHeight - clientHeight : whole.origin.y,
    )
  }

  function goToPage(wanted: number, area?: Rect) {
    stopHolding?.()
    const page = inBook(wanted)
    askedPage = page
    store.setState({ page })
    scrollTo(page, area)
  }

  /**
   * Goes to a page while the layout may still change, and goes there again if a change throws the view off. The pages
   * that pass by meanwhile are not reported, or they would be stored as the furthest page that the student has reached.
   */
  function holdPage(wanted: number) {
    goToPage(wanted)
    const { page } = store.getState()
    const jump = () => scrollTo(page)
    let checks = 0
    let found = 0
    const timer = setInterval(() => {
      // The viewer is gated until it has measured its stage, and shows no page before that.
      if (pdf.viewport.isGated()) return
      if (isInView()) found++
      if (found >= confirmations || ++checks >= mostChecks) release()
      else jump()
    }, checkEveryMs)
    const stops = [
      () => clearInterval(timer),
      afterTwoFrames(jump),
      pdf.all.scroll.onLayoutReady(jump),
      pdf.zoom.onZoomChange(jump),
    ]
    stopHolding = () => {
      stopHolding = null
      for (const stop of stops) stop()
    }
  }

  /** Ends a hold, so that it never pulls the page from under the student's finger. */
  function release() {
    if (!stopHolding) return
    stopHolding()
    if (!isInView()) followView(pdf.scroll.getMetrics())
  }

  function followView(metrics: ScrollMetrics) {
    const page = currentPageOf(metrics, askedPage)
    if (page !== askedPage) askedPage = null
    if (page !== store.getState().page) store.setState({ page })
  }

  function isInView() {
    const { page, grouping } = store.getState()
    return spreadPages(page, grouping, total).includes(currentPageOf(pdf.scroll.getMetrics(), page))
  }

  return {
    store,
    goToPage,
    holdPage,
    release,
    turn(direction: 1 | -1) {
      const { page, grouping } = store.getState()
      goToPage(turnedPage(page, direction, grouping, total))
    },
    setSpreadGrouping(grouping: SpreadGrouping) {
      // The viewer keeps its scroll offset, which in the new layout is another page.
      const { page } = store.getState()
      holdPage(page)
      store.setState({ grouping })
      pdf.spread.setSpreadMode(spreadModes[grouping])
      scrollTo(page)
    },
    /** Follows the scrolling. Returns its cleanup. */
    start() {
      let stopSettling: (() => void) | null = null
      const follow = (metrics: ScrollMetrics) => {
        if (!stopHolding && !stopSettling) followView(metrics)
      }
      const stopScrolls = pdf.scroll.onScroll(follow)
      // After a zoom, the old scroll offset points at another page until the viewer has scrolled in the next frame.
      const stopZooms = pdf.zoom.onZoomChange(() => {
        stopSettling?.()
        stopSettling = afterTwoFrames(() => {
          stopSettling = null
          follow(pdf.scroll.getMetrics())
        })
      })
      const tellEngine = () => pageInView.set(pdf.id, store.getState().page - 1)
      const stopTelling = store.subscribe(tellEngine)
      tellEngine()
      return () => {
        stopScrolls()
        stopZooms()
        stopSettling?.()
        stopTelling()
        pageInView.delete(pdf.id)
        stopHolding?.()
      }
    },
  }
}
