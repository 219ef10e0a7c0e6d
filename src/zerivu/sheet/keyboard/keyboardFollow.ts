import type { KeyboardAnimation, KeyboardSurface } from '@/ui/sheet/keyboardInset'
import { measureDock } from '../layoutHeights'
import { markLowSheet } from '../lowSheet'
import { liftTransform, scrollAtOnce, setKeyboardRoom, spaceBetween, topOf } from './keyboardRoom'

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
export function createKeyboardFollow(findParts: () => KeyboardParts | null) {
  /** The dock's own space at the bottom, which the keyboard covers first. */
  let padding = 0
  /** The free space between the end of the conversation and the composer at rest. Below 0, the composer covers the end. */
  let free = 0
  /** How far the conversation had moved up at the last rest. */
  let settledShift = 0
  /** How far the conversation couldn't be scrolled, and is translated instead. */
  let missing = 0
  /** The keyboard's last height. A movement that the shell doesn't announce is expected to end there. */
  let usualInset = 280
  let dockHeight = 0
  let animations: Animation[] = []

  const liftFor = (inset: number) => Math.max(0, inset - padding + gap)
  /** A short answer stays in sight: the conversation moves only once the composer reaches its end. */
  const pushFor = (lift: number) => Math.max(0, lift - Math.max(0, free))
  const shiftFor = (lift: number) => Math.max(0, missing + pushFor(lift) - settledShift)

  function stopAnimations() {
    for (const animation of animations) animation.cancel()
    animations = []
  }

  function withParts(run: (parts: KeyboardParts) => void) {
    const parts = findParts()
    if (parts) return run(parts)
    stopAnimations()
    settledShift = 0
    missing = 0
  }

  const move = ({ dock, log }: KeyboardParts, inset: number) => {
    const lift = liftFor(inset)
    dock.style.transform = liftTransform(lift)
    log.style.transform = liftTransform(shiftFor(lift))
  }

  /** Above the keyboard the composer may become smaller, which leaves more room for the conversation. */
  function fitDock({ dock, content }: KeyboardParts, inset: number) {
    const before = spaceBetween(content, dock)
    markLowSheet(dock, inset)
    free += spaceBetween(content, dock) - before
    measureDock(dock)
  }

  const surface: KeyboardSurface = {
    root: () => findParts()?.dock,

    start: () =>
      withParts(parts => {
        const { dock, log, content } = parts
        for (const animation of animations) animation.commitStyles()
        stopAnimations()
        padding = Number.parseFloat(getComputedStyle(dock).paddingBottom) || 0
        const room = Number(content.dataset.keyboardRoom) || 0
        const before = topOfWords(content)
        if (room) measureClosed(dock)
        else {
          free = spaceBetween(content, dock)
          fitDock(parts, usualInset)
        }
        setKeyboardRoom(content, 0)
        log.style.transform = 'none'
        scrollAtOnce(log, topOfWords(content) - before - settledShift)
        missing = Math.max(0, topOfWords(content) - before)
        // The student has scrolled further than the conversation reaches without the keyboard, so it comes down by more.
        if (room && missing > settledShift) {
          settledShift = missing
          free = room - missing
        }
        log.style.willChange = 'transform'
        log.style.transform = liftTransform(missing)
      }),

    animate: ({ from, to, duration, progress, startedAt }: KeyboardAnimation) =>
      withParts(parts => {
        const { dock, log } = parts
        if (progress.length < 2 || !dock.animate) return
        stopAnimations()
        // Now rather than at the end, so that the conversation goes straight to its place.
        if (to > from) fitDock(parts, to)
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
        const { log, content } = parts
        const lift = liftFor(inset)
        if (inset > 0) usualInset = inset
        stopAnimations()
        fitDock(parts, inset)
        move(parts, inset)
        const before = topOfWords(content)
        setKeyboardRoom(content, lift)
        log.style.transform = 'none'
        scrollAtOnce(log, topOfWords(content) - before)
        settledShift = pushFor(lift)
        missing = Math.max(0, topOfWords(content) - before)
        log.style.transform = liftTransform(missing)
        if (missing < 0.5) log.style.willChange = ''
      }),
  }

  return {
    surface,
    /** Called when the composer's height has changed. A draft that grows above the keyboard pushes the conversation up. */
    resize: () =>
      withParts(({ dock, log, content }) => {
        const grown = dock.offsetHeight - dockHeight
        dockHeight = dock.offsetHeight
        if (!content.dataset.keyboardRoom || !dock.contains(document.activeElement)) return
        scrollAtOnce(log, Math.max(0, Math.min(grown, -spaceBetween(content, dock))))
      }),
    end: stopAnimations,
  }
}

/** Gives the conversation the end that it has without the keyboard, while the composer is still the small one. */
function measureClosed(dock: HTMLElement) {
  const isLow = dock.hasAttribute('data-low')
  markLowSheet(dock, 0)
  measureDock(dock)
  dock.toggleAttribute('data-low', isLow)
}

/** The welcome of an empty conversation is centred, so it moves within the content when that gets room at its end. */
const topOfWords = (content: HTMLElement) => topOf(content.firstElementChild ?? content)
