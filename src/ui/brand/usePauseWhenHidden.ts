import { type RefObject, useEffect } from 'react'

const holdAttributes = ['data-hidden', 'data-anim', 'data-covered', 'data-page-covered', 'data-paused']
const holdSelector =
  '[data-hidden]:not([data-hidden="false"]), [data-anim], [data-covered], [data-page-covered], [data-paused]'

/** Stops a mark's animation clock or video while it can't be seen, its surroundings move, or motion is unwanted. */
export function usePauseWhenHidden(element: RefObject<SVGSVGElement | HTMLVideoElement | null>) {
  useEffect(() => (element.current ? pauseWhenHidden(element.current) : undefined), [element])
}

export function pauseWhenHidden(mark: SVGSVGElement | HTMLVideoElement) {
  const video = mark instanceof HTMLVideoElement ? mark : null
  const clock = mark instanceof SVGSVGElement && 'pauseAnimations' in mark ? mark : null
  if (!video && !clock) return

  const reducedMotion = window.matchMedia?.('(prefers-reduced-motion: reduce)')
  let inView = true
  let held = false

  const resume = () => {
    clock?.unpauseAnimations()
    // The browser may refuse to start; the next report tries again.
    if (video?.paused && video.readyState >= HTMLMediaElement.HAVE_METADATA) video.play()?.catch(() => {})
  }
  const hold = (next: boolean) => {
    held = next
    mark.toggleAttribute('data-paused', held)
    mark.toggleAttribute('data-smil-held', held)
    if (!held) resume()
  }
  const evaluate = () => {
    const mustHold =
      !inView || document.hidden || !!reducedMotion?.matches || !!mark.parentElement?.closest(holdSelector)
    if (mustHold !== held) hold(mustHold)
    else if (video && !held) resume()
    if (held) {
      clock?.pauseAnimations()
      video?.pause()
    }
  }

  const listening = new AbortController()
  const { signal } = listening
  document.addEventListener('visibilitychange', evaluate, { signal })
  reducedMotion?.addEventListener('change', evaluate, { signal })
  video?.addEventListener('play', evaluate, { signal })
  video?.addEventListener('loadeddata', evaluate, { signal })

  const attributes = new MutationObserver(evaluate)
  for (let ancestor = mark.parentElement; ancestor; ancestor = ancestor.parentElement) {
    attributes.observe(ancestor, { attributeFilter: holdAttributes })
  }
  const view =
    typeof IntersectionObserver === 'undefined'
      ? null
      : new IntersectionObserver(entries => {
          inView = entries.at(-1)!.isIntersecting
          evaluate()
        })
  view?.observe(mark)
  evaluate()

  return () => {
    listening.abort()
    attributes.disconnect()
    view?.disconnect()
    if (held) hold(false)
  }
}
