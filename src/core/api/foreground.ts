import { wait } from '../time/wait'

// What is fetched for later must not slow down what the student waits for. So whatever she waits for is noted here, and
// whoever fetches ahead of need first lets it end.

/** Windows hold this lock while the student waits for something in them, which tells the service worker. */
export const foregroundLock = 'velmor-foreground'

/** An answer is often followed by another call or by a new screen, which takes a moment to be asked for. */
const pauseMs = 500
/** Work that hangs must not keep the app from being stored on the device. */
const longestMs = 120_000

const calls = createForeground()

/** Marks a call or a download as something that the student waits for, and returns it. */
export const inForeground = calls.add
/** Resolves when the student waits for no call and no download in this window. */
export const whenForegroundRests = calls.whenOver
export const isForegroundBusy = calls.isRunning

/** The code of screens and sheets that the student waits for. What the first tap may need is still fetched beside it. */
export const awaitedParts = createForeground()
/** Those of them that the student has tapped. No other code is begun to be fetched beside them. */
export const tappedParts = createForeground()

function createForeground() {
  let running = 0
  let whenOver: Promise<void> | null = null
  let end = () => {}

  function begin() {
    const over = new Promise<void>(resolve => {
      end = () => {
        whenOver = null
        resolve()
      }
    })
    // A browser without locks only stores the app a little too eagerly.
    navigator.locks?.request(foregroundLock, { mode: 'shared' }, () => over).catch(() => {})
    return over
  }

  return {
    /** Notes that the student waits for this, and returns it. */
    add<Result>(work: Promise<Result>): Promise<Result> {
      running++
      whenOver ??= begin()
      void Promise.race([work.catch(() => {}), wait(longestMs)])
        .then(() => wait(pauseMs))
        .then(() => {
          if (--running === 0) end()
        })
      return work
    },
    isRunning: () => whenOver !== null,
    async whenOver() {
      while (whenOver) await whenOver
    },
  }
}
