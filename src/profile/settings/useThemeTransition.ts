import type { RefObject } from 'react'
import { flushSync } from 'react-dom'
import { prefersReducedMotion } from '@/ui/env/signals'
import './themeReveal.css'

interface ThemeTransition {
  isDark: boolean
  onThemeChange: (isDark: boolean) => void
  /** The new theme spreads from the middle of this element. */
  originRef: RefObject<HTMLElement | null>
  durationMs: number
}

/** Changes the theme by a circle that grows over the page. Browsers without view transitions change it at once. */
export function useThemeTransition({ isDark, onThemeChange, originRef, durationMs }: ThemeTransition) {
  const toggleTheme = () => {
    const box = originRef.current?.getBoundingClientRect()
    if (!box?.width) return
    const flip = () => onThemeChange(!isDark)
    const isStill = prefersReducedMotion()
    if (!document.startViewTransition || isStill) return flip()
    const { width, height } = window.visualViewport ?? { width: innerWidth, height: innerHeight }
    reveal(flip, circlesFrom({ x: box.x + box.width / 2, y: box.y + box.height / 2 }, { width, height }), durationMs)
  }
  return { isDark, toggleTheme }
}

/** The smallest circle around the origin, and one that covers the whole viewport. */
export function circlesFrom({ x, y }: { x: number; y: number }, { width, height }: { width: number; height: number }) {
  const radius = Math.hypot(Math.max(x, width - x), Math.max(y, height - y))
  return [0, radius].map(size => `circle(${size}px at ${x}px ${y}px)`) as [string, string]
}

function reveal(flip: () => void, [start, end]: [string, string], durationMs: number) {
  const root = document.documentElement
  root.dataset.themeReveal = ''
  root.style.setProperty('--theme-reveal-duration', `${durationMs}ms`)
  root.style.setProperty('--theme-reveal-start', start)
  const clear = () => {
    delete root.dataset.themeReveal
    root.style.removeProperty('--theme-reveal-duration')
    root.style.removeProperty('--theme-reveal-start')
  }

  // React has to draw the new theme before the browser takes its picture.
  const transition = document.startViewTransition(() => flushSync(flip))
  void transition.finished.then(clear, clear)
  transition.ready.then(
    () =>
      root.animate(
        { clipPath: [start, end] },
        { duration: durationMs, easing: 'ease-in-out', fill: 'forwards', pseudoElement: '::view-transition-new(root)' },
      ),
    () => {},
  )
}
