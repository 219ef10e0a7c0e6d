import { motionValue, springValue } from 'motion/react'
import { clamp } from '@/core/clamp'
import { springs } from '@/ui/motion/presets'
import { findScrollFrame } from '@/ui/surfaces/findScrollFrame'

interface BarParts {
  /** It has no height and stays where the bar would be if it didn't stick. */
  marker: HTMLElement
  card: HTMLElement
  line: HTMLElement
  bar: HTMLElement
  header: HTMLElement
}

const cornerRadius = 22
const leastOverhang = 16

/** Returns how far the bar should be collapsed, from 0 to 1, once the page has scrolled `passed` px under it. */
function collapseTarget(passed: number, headerHeight: number, isMotionReduced: boolean) {
  const lead = isMotionReduced ? 0 : clamp(passed / 4, 0, 10)
  const share = clamp((passed + lead) / (36 + headerHeight))
  return isMotionReduced ? Math.round(share) : 1 - (1 - share) ** 2
}

/**
 * Collapses the week bar while the page scrolls under it: the header slides away, and the card widens into a strip.
 * It writes the styles directly, so that scrolling renders nothing. Returns its cleanup.
 */
export function watchBarCollapse({ marker, card, line, bar, header }: BarParts, isMotionReduced: boolean) {
  const page = findScrollFrame(marker)
  if (!page) return undefined
  const target = motionValue(0)
  const progress = springValue(target, springs.soft)
  let size = { pagePadding: 0, overhang: leastOverhang, widthShare: 1, height: 1, headerHeight: 0 }
  let frame = 0

  function draw() {
    const { overhang, widthShare, height, headerHeight } = size
    const done = clamp(progress.get())
    const across = widthShare + (1 - widthShare) * done
    const down = (height + (overhang - headerHeight) * done) / (height + overhang)
    card.style.transform = `translateY(${overhang * (1 - done)}px) scale(${across}, ${down})`
    card.style.borderRadius = `${(cornerRadius * (1 - done)) / across}px / ${(cornerRadius * (1 - done)) / down}px`
    line.style.opacity = String(clamp((done - 0.55) / 0.45))
    bar.style.transform = `translateY(${-headerHeight * done}px)`
    header.style.opacity = String(1 - clamp(done / 0.65))
    header.style.visibility = done >= 0.65 ? 'hidden' : ''
  }

  const follow = (jumps: boolean) => {
    const passed = page.getBoundingClientRect().top + size.pagePadding - marker.getBoundingClientRect().top
    target.set(collapseTarget(passed, size.headerHeight, isMotionReduced))
    if (jumps || isMotionReduced) progress.jump(target.get())
  }

  const measure = () => {
    // A hidden tab has no size.
    if (!card.offsetWidth) return
    const pagePadding = Number.parseFloat(getComputedStyle(page).paddingTop) || 0
    // The strip reaches up under the status bar, where the days would otherwise show through.
    const overhang = Math.max(leastOverhang, pagePadding)
    card.style.top = `${-overhang}px`
    size = {
      pagePadding,
      overhang,
      widthShare: bar.offsetWidth / card.offsetWidth,
      height: Math.max(1, bar.offsetHeight),
      headerHeight: header.offsetHeight + 8,
    }
    follow(true)
    draw()
  }

  function onScroll() {
    frame ||= requestAnimationFrame(() => {
      frame = 0
      follow(false)
    })
  }

  measure()
  const sizes = new ResizeObserver(measure)
  for (const element of [bar, page]) sizes.observe(element)
  progress.on('change', draw)
  page.addEventListener('scroll', onScroll, { passive: true })
  return () => {
    sizes.disconnect()
    progress.destroy()
    cancelAnimationFrame(frame)
    page.removeEventListener('scroll', onScroll)
  }
}
