import { settledSlideIndex } from '@/ui/env/settledSlideIndex'

const recheckMs = 140
const longestWait = 20

/** The strip of the tabs: moves to one, and tells on which it has come to rest. */
export function createTabStrip(strip: HTMLElement, count: number, onRest: (index: number) => void) {
  const stop = new AbortController()
  const options = { passive: true, signal: stop.signal }
  let gliding: number | null = null
  let checks = 0
  let timer = 0
  let frame = 0

  function show(index: number, isSmooth: boolean) {
    // From right to left, what lies further on has a negative offset.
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
        if (++checks <= longestWait) checkSoon()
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
  // The student has taken over.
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
