import { useEffect, useRef, useState } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { useReducedMotion } from '@/ui/env/signals'

const slideMs = 5200
/** How long the slides stay still after the student has moved them. */
const pauseMs = 12_000

// Shares that have to be seen. Browsers call a slide that merely touches the strip intersecting.
const slideShare = 0.6
const sectionShare = 0.5

/**
 * Returns the slide of a snapping strip that is in sight, and moves on to the next one while nobody touches the strip.
 */
export function useSlideShow(count: number) {
  const section = useRef<HTMLElement>(null)
  const strip = useRef<HTMLDivElement>(null)
  const [active, setActive] = useState(0)
  const inSight = useRef(false)
  const pausedUntil = useRef(0)
  const opened = useRef(false)
  const reducedMotion = useReducedMotion()

  useEffect(() => {
    if (!window.IntersectionObserver) return
    const slides = [...strip.current!.children]
    const slideWatcher = new IntersectionObserver(
      entries => {
        for (const { intersectionRatio, target } of entries) {
          if (intersectionRatio >= slideShare) setActive(slides.indexOf(target))
        }
      },
      { root: strip.current, threshold: slideShare },
    )
    for (const slide of slides) slideWatcher.observe(slide)
    let seen = false
    const sectionWatcher = new IntersectionObserver(
      ([entry]) => {
        inSight.current = entry!.intersectionRatio >= sectionShare
        if (!inSight.current || seen) return
        seen = true
        trackEvent('auth_preview_seen')
      },
      { threshold: sectionShare },
    )
    sectionWatcher.observe(section.current!)
    return () => {
      slideWatcher.disconnect()
      sectionWatcher.disconnect()
    }
  }, [])

  const show = (index: number) => {
    const target = strip.current!
    // Only the strip moves; the page stays where it is.
    const offset = target.children[index]!.getBoundingClientRect().left - target.getBoundingClientRect().left
    target.scrollTo({ left: target.scrollLeft + offset, behavior: reducedMotion ? 'auto' : 'smooth' })
  }

  const turn = useLatestCallback(() => {
    if (inSight.current && !document.hidden && Date.now() >= pausedUntil.current) show((active + 1) % count)
  })
  useEffect(() => {
    if (reducedMotion) return
    const timer = setInterval(turn, slideMs)
    return () => clearInterval(timer)
  }, [turn, reducedMotion])

  const hold = () => {
    pausedUntil.current = Date.now() + pauseMs
    if (opened.current) return
    opened.current = true
    trackEvent('auth_preview_sample_open')
  }

  return {
    section,
    strip,
    active,
    hold,
    choose: (index: number) => {
      hold()
      show(index)
    },
  }
}
