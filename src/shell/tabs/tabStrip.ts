import { settledSlideIndex } from '@/ui/env/settledSlideIndex'

const recheckMs = 140
const mostRechecks = 20
/** After so long the strip is checked even if no event has reported the end of its glide. */
const longestGlideMs = 1000

/** Controls the scrolling strip of tabs. `show` scrolls to a tab, and `onRest` is called when scrolling has settled. */
export function createTabStrip(strip: HTMLElement, count: number, onRest: (index: number) => void) {
  const stop = new AbortController()
  const options = { passive: true, signal: stop.signal }
  /** The tab that the strip was sent to, until it is there or a touch may take it elsewhere. */
  let heading: number | null = null
  let isGliding = false
  let checks = 0
  let timer = 0
  let frame = 0

  function setGliding(glides: boolean) {
    isGliding = glides
    strip.toggleAttribute('data-gliding', glides)
  }

  function show(index: number, isSmooth: boolean) {
    const { direction, width } = getComputedStyle(strip)
    // In a right-to-left layout, later tabs have a negative `scrollLeft`. A zoomed page has widths with fractions.
    const left = (direction === 'ltr' ? 1 : -1) * index * Number.parseFloat(width)
    if (!isGliding && Math.abs(strip.scrollLeft - left) <= 2) return
    heading = index
    // Chromium adds the rest of a running glide to a jump, which would end between two tabs. So a glide is redirected.
    setGliding(isSmooth || isGliding)
    strip.scrollTo({ left, behavior: isGliding ? 'smooth' : 'instant' })
    checkAfter(longestGlideMs)
  }

  function check() {
    clearTimeout(timer)
    cancelAnimationFrame(frame)
    const before = strip.scrollLeft
    frame = requestAnimationFrame(() => {
      const { scrollLeft, clientWidth: width } = strip
      const isStill = scrollLeft === before
      if (isStill) setGliding(false)
      const index = isStill ? settledSlideIndex({ scrollLeft, width, count, gliding: heading }) : null
      if (index === null) {
        if (++checks > mostRechecks) return
        // Something has ended the glide early, such as a new width of the window.
        if (isStill && heading !== null) show(heading, false)
        return checkAfter(recheckMs)
      }
      heading = null
      onRest(index)
    })
  }

  function checkAfter(delayMs: number) {
    clearTimeout(timer)
    timer = window.setTimeout(check, delayMs)
  }

  if ('onscrollend' in window) {
    strip.addEventListener(
      'scrollend',
      event => {
        if (event.target !== strip) return
        checks = 0
        check()
      },
      options,
    )
  } else {
    strip.addEventListener(
      'scroll',
      () => {
        checks = 0
        checkAfter(recheckMs)
      },
      options,
    )
  }
  // A touch interrupts a smooth scroll, so the strip may now settle on any tab.
  strip.addEventListener(
    'touchstart',
    () => {
      heading = null
    },
    options,
  )

  return {
    show,
    end() {
      stop.abort()
      clearTimeout(timer)
      cancelAnimationFrame(frame)
    },
  }
}
