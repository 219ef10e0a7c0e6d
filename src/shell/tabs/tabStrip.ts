import { settledSlideIndex } from '@/ui/env/settledSlideIndex'

const recheckMs = 140
const mostRechecks = 20

/** Controls the scrolling strip of tabs. `show` scrolls to a tab, and `onRest` is called when scrolling has settled. */
export function createTabStrip(strip: HTMLElement, count: number, onRest: (index: number) => void) {
  const stop = new AbortController()
  const options = { passive: true, signal: stop.signal }
  let gliding: number | null = null
  let checks = 0
  let timer = 0
  let frame = 0

  function show(index: number, isSmooth: boolean) {
    // In a right-to-left layout, later tabs have a negative `scrollLeft`.
    const sign = getComputedStyle(strip).direction === 'ltr' ? 1 : -1
    const left = sign * index * strip.clientWidth
    if (Math.abs(strip.scrollLeft - left) <= 2) return
    gliding = isSmooth ? index : null
    strip.scrollTo({ left, behavior: isSmooth ? 'smooth' : 'instant' })
  }

  function check() {
    cancelAnimationFrame(frame)
    const before = strip.scrollLeft
    frame = requestAnimationFrame(() => {
      const { scrollLeft, clientWidth: width } = strip
      const index = scrollLeft === before ? settledSlideIndex({ scrollLeft, width, count, gliding }) : null
      if (index === null) {
        if (++checks <= mostRechecks) checkSoon()
        return
      }
      gliding = null
      onRest(index)
    })
  }

  function checkSoon() {
    clearTimeout(timer)
    timer = window.setTimeout(check, recheckMs)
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
        checkSoon()
      },
      options,
    )
  }
  // A touch interrupts a smooth scroll, so the strip may now settle on any tab.
  strip.addEventListener(
    'touchstart',
    () => {
      gliding = null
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
