// The day pager and the week bar's strip both keep three slides side by side, and rest on the middle one.

const slideCount = 3
export const middleSlide = 1
/** A strip that has had no scroll event for this long is at rest. Not every browser reports the end of a scroll. */
export const restMs = 140

export const isRightToLeft = (strip: HTMLElement) => strip.closest('[dir]')?.getAttribute('dir') !== 'ltr'

export function scrollToSlide(strip: HTMLElement, slide: number, behavior: 'smooth' | 'instant') {
  const offset = slide * strip.clientWidth
  strip.scrollTo({ left: isRightToLeft(strip) ? -offset : offset, behavior })
}

export const slideGeometry = (strip: HTMLElement) => ({
  scrollLeft: strip.scrollLeft,
  width: strip.clientWidth,
  count: slideCount,
})

/** Calls the listener when the strip's width changes, also when its hidden tab is shown again. Returns its cleanup. */
export function onWidthChange(strip: HTMLElement, listener: () => void) {
  let width = strip.clientWidth
  const sizes = new ResizeObserver(() => {
    if (strip.clientWidth === width) return
    width = strip.clientWidth
    listener()
  })
  sizes.observe(strip)
  return () => sizes.disconnect()
}
