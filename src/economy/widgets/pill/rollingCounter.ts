export interface RollingCounter {
  /** The number written now. */
  readonly shown: number
  /** Rolls to a number, after a delay, both in ms. Resolves when it has arrived or was stopped. */
  run: (to: number, durationMs: number, options?: { delayMs?: number; power?: number }) => Promise<void>
  stop: () => void
}

/** Writes a rolling number into its element, so that nothing has to be rendered for it. */
export function createRollingCounter(start: number, write: (value: number) => void): RollingCounter {
  let shown = start
  let end: (() => void) | null = null
  let timer: ReturnType<typeof setTimeout> | undefined
  let frame = 0

  function show(value: number) {
    if (value !== shown) write(value)
    shown = value
  }

  function stop() {
    clearTimeout(timer)
    cancelAnimationFrame(frame)
    end?.()
    end = null
  }

  function roll(to: number, durationMs: number, power: number) {
    const from = shown
    let startedAt: number | undefined
    const step = (now: number) => {
      startedAt ??= now
      const progress = Math.min(1, (now - startedAt) / durationMs)
      show(Math.round(from + (to - from) * (1 - (1 - progress) ** power)))
      if (progress < 1) frame = requestAnimationFrame(step)
      else stop()
    }
    frame = requestAnimationFrame(step)
  }

  write(start)
  return {
    get shown() {
      return shown
    },
    run(to, durationMs, { delayMs = 0, power = 3 } = {}) {
      stop()
      if (to === shown || durationMs <= 0) {
        show(to)
        return Promise.resolve()
      }
      return new Promise(resolve => {
        end = resolve
        timer = setTimeout(roll, delayMs, to, durationMs, power)
      })
    },
    stop,
  }
}
