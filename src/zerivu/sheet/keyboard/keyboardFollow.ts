import type { KeyboardAnimation, KeyboardSurface } from '@/ui/sheet/keyboardInset'
import { markLowSheet } from '../lowSheet'
import { liftTransform, scrollAtOnce, setKeyboardRoom, topOf } from './keyboardRoom'

interface KeyboardParts {
  /** What holds the composer. */
  dock: HTMLElement
  /** The scrolling conversation, and what scrolls in it. */
  log: HTMLElement
  content: HTMLElement
}

/** The space between the composer and the keyboard, in px. */
const gap = 10
/** How much later the page shows a frame than the shell. */
const frameLagMs = 6

/**
 * Moves the composer with Android's keyboard, and the end of the conversation with it. While the keyboard moves, both
 * are only translated. Once it rests, the conversation is given real room and scrolled by as much, so nothing jumps.
 */
export function createKeyboardFollow(findParts: () => KeyboardParts | null): KeyboardSurface & { end: () => void } {
  /** The dock's own space at the bottom, which the keyboard covers first. */
  let padding = 0
  /** The lift at the last rest. */
  let settledLift = 0
  /** How far the conversation couldn't be scrolled, and is translated instead. */
  let missing = 0
  let animations: Animation[] = []

  const liftFor = (inset: number) => Math.max(0, inset - padding + gap)
  const shiftFor = (lift: number) => Math.max(0, missing + lift - settledLift)

  function stopAnimations() {
    for (const animation of animations) animation.cancel()
    animations = []
  }

  function withParts(run: (parts: KeyboardParts) => void) {
    const parts = findParts()
    if (parts) return run(parts)
    stopAnimations()
    settledLift = 0
    missing = 0
  }

  const move = ({ dock, log }: KeyboardParts, inset: number) => {
    const lift = liftFor(inset)
    dock.style.transform = liftTransform(lift)
    log.style.transform = liftTransform(shiftFor(lift))
  }

  return {
    root: () => findParts()?.dock,

    start: () =>
      withParts(({ dock, log, content }) => {
        for (const animation of animations) animation.commitStyles()
        stopAnimations()
        padding = Number.parseFloat(getComputedStyle(dock).paddingBottom) || 0
        const before = topOf(content)
        setKeyboardRoom(content, 0)
        log.style.transform = 'none'
        scrollAtOnce(log, topOf(content) - before - settledLift)
        missing = Math.max(0, topOf(content) - before)
        log.style.willChange = 'transform'
        log.style.transform = liftTransform(missing)
      }),

    animate: ({ from, to, duration, progress, startedAt }: KeyboardAnimation) =>
      withParts(({ dock, log }) => {
        if (progress.length < 2 || !dock.animate) return
        stopAnimations()
        const lifts = progress.map(part => liftFor(from + (to - from) * part))
        const startTime = performance.now() - (Date.now() - startedAt) + frameLagMs
        const play = (element: HTMLElement, heights: number[]) => {
          const frames = heights.map(height => ({ transform: liftTransform(height) }))
          const animation = element.animate(frames, { duration, fill: 'both' })
          animation.startTime = startTime
          return animation
        }
        animations = [play(dock, lifts), play(log, lifts.map(shiftFor))]
      }),

    frame: inset =>
      withParts(parts => {
        if (!animations.length) move(parts, inset)
      }),

    settle: inset =>
      withParts(parts => {
        const { dock, log, content } = parts
        const lift = liftFor(inset)
        stopAnimations()
        move(parts, inset)
        markLowSheet(dock)
        const before = topOf(content)
        setKeyboardRoom(content, lift)
        log.style.transform = 'none'
        scrollAtOnce(log, topOf(content) - before)
        settledLift = lift
        missing = Math.max(0, topOf(content) - before)
        log.style.transform = liftTransform(missing)
        if (missing < 0.5) log.style.willChange = ''
      }),

    end: stopAnimations,
  }
}
