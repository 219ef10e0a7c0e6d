import { findScrollFrame } from '@/ui/surfaces/findScrollFrame'

const gapUnderBar = 8

const findWeekBar = (pager: HTMLElement) => pager.parentElement?.querySelector<HTMLElement>('[data-week-bar]')

/**
 * When the shown day is scrolled up under the week bar, a neighbour would slide in somewhere in its middle. So the
 * neighbours are shifted down for the move, and the page is scrolled back by as much once the new day is shown.
 */
export function createPaneLift(pager: HTMLElement) {
  let isApplied = false
  let scrollTopAfter: number | null = null

  function shiftPanes(height: number) {
    for (const pane of pager.children) (pane as HTMLElement).style.setProperty('--day-lift', `${height}px`)
  }

  function drop() {
    if (scrollTopAfter !== null) shiftPanes(0)
    isApplied = false
    scrollTopAfter = null
  }

  return {
    apply() {
      if (isApplied) return
      isApplied = true
      const [bar, frame] = [findWeekBar(pager), findScrollFrame(pager)]
      if (!bar || !frame) return
      const hiddenHeight = bar.getBoundingClientRect().bottom - pager.getBoundingClientRect().top
      if (hiddenHeight <= 0) return
      shiftPanes(hiddenHeight + gapUnderBar)
      scrollTopAfter = frame.scrollTop - hiddenHeight - gapUnderBar
    },
    drop,
    /** Drops the lift after a neighbour has become the shown day, and keeps that day where the student sees it. */
    land() {
      if (scrollTopAfter !== null) findScrollFrame(pager)?.scrollTo({ top: scrollTopAfter, behavior: 'instant' })
      drop()
    },
  }
}

/** Makes the pager fill the page under the week bar, so that the page doesn't jump on a short day. Returns its cleanup. */
export function fillUnderWeekBar(pager: HTMLElement) {
  const [bar, frame] = [findWeekBar(pager), findScrollFrame(pager)]
  if (!bar || !frame) return () => {}
  const sizes = new ResizeObserver(() => {
    pager.style.minHeight = `${Math.max(0, frame.clientHeight - bar.offsetHeight)}px`
  })
  sizes.observe(bar)
  sizes.observe(frame)
  return () => sizes.disconnect()
}
