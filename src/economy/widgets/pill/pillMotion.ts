import { formatPersianNumber } from '@/core/format/persian'
import { createSerialQueue } from '@/core/serialQueue'
import { prefersReducedMotion } from '@/ui/env/signals'
import type { BalanceChange } from '../../balanceChange'
import { type PillParts, playBalanceTick, type TickPlace } from './balanceTick'
import { pillIconInset, tagPadding } from './pillTone'
import { createRollingCounter } from './rollingCounter'

/** How long a balance may take to follow a change that was played before it. */
const patienceMs = 8000

export type PillMotion = ReturnType<typeof createPillMotion>

/** What a pill's number does: it follows the balance quietly, waits while it is held, and plays changes in turn. */
export function createPillMotion(parts: PillParts, start: number) {
  const counter = createRollingCounter(start, shown => {
    parts.number.textContent = formatPersianNumber(shown)
  })
  const enqueue = createSerialQueue()
  const running = new Set<{ cancel: () => void }>()
  let value = start
  let changedAt = Date.now()
  let holds = 0
  let isPlaying = false
  let isStopped = false
  let followTimer: ReturnType<typeof setTimeout> | undefined
  let patience: ReturnType<typeof setTimeout> | undefined

  function follow() {
    if (isStopped || isPlaying || holds || patience || value === counter.shown) return
    counter.run(value, prefersReducedMotion() ? 0 : 600)
  }

  function stopWaiting() {
    clearTimeout(patience)
    patience = undefined
  }

  async function play(
    change: BalanceChange,
    options: TickPlace & { unit: string; tick: (durationMs: number) => void },
  ) {
    if (isStopped) return
    // A value that came after the change already includes it.
    const isIncluded = change.at !== undefined && changedAt >= change.at
    const knownAt = changedAt
    stopWaiting()
    placeTag(parts.tag, options.side)
    isPlaying = true
    try {
      await playBalanceTick(parts, change, {
        ...options,
        counter,
        to: isIncluded ? value : undefined,
        reduce: prefersReducedMotion(),
        lowfx: document.documentElement.hasAttribute('data-lowfx'),
        track: animation => (isStopped ? animation.cancel() : running.add(animation)),
      })
    } finally {
      isPlaying = false
      running.clear()
      // The balance that includes the change is still on its way: the old one does not show again meanwhile.
      if (!isStopped && change.at !== undefined && !isIncluded && changedAt === knownAt) {
        patience = setTimeout(() => {
          patience = undefined
          follow()
        }, patienceMs)
      }
      follow()
    }
  }

  return {
    setValue(next: number) {
      if (next === value) return
      value = next
      changedAt = Date.now()
      stopWaiting()
      clearTimeout(followTimer)
      followTimer = setTimeout(follow, 120)
    },
    /** Shows the balance at once, as when it has just become known. */
    settle() {
      counter.run(value, 0)
    },
    hold() {
      holds += 1
    },
    release() {
      holds = Math.max(0, holds - 1)
      follow()
    },
    // The play is only decoration, so its failure must not reach the caller.
    play: (...args: Parameters<typeof play>) => enqueue(() => play(...args)).catch(() => {}),
    stop() {
      isStopped = true
      clearTimeout(followTimer)
      stopWaiting()
      counter.stop()
      for (const animation of running) animation.cancel()
    },
  }
}

/** The tag starts under the pill's end. */
function placeTag({ style }: HTMLElement, side: 1 | -1) {
  const edge = `calc(100% - ${pillIconInset}px)`
  Object.assign(style, side === 1 ? { left: edge, right: 'auto' } : { left: 'auto', right: edge })
  const { pill, free } = tagPadding
  style.padding = side === 1 ? `0 ${free}px 0 ${pill}px` : `0 ${pill}px 0 ${free}px`
}
