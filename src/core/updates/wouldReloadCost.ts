import { isPageHeld } from '../pageHold'
import { minuteMs } from '../time/durations'
import { wait } from '../time/wait'
import { hasTypedText, isWriting } from '../typedText'

/** Tells whether a reload would lose words or a photo that are not sent yet, break off some work, or stop the music. */
export const wouldReloadCost = () =>
  isPageHeld() || navigator.mediaSession?.playbackState === 'playing' || hasTypedText()

/** Tells whether even an update that must be made has to wait. */
export const isOccupied = () => isWriting() || isPageHeld()

const longestWritingMs = 5 * minuteMs
const pauseMs = 1000

/**
 * Resolves once the student isn't writing, and nothing is being sent or recorded. Even an update that must be made lets a
 * question be finished, because its words would be lost. It doesn't wait for ever: a field may just have been left open.
 */
export async function whenUnoccupied() {
  let writingMs = 0
  while (isPageHeld() || (isWriting() && writingMs < longestWritingMs)) {
    if (!isPageHeld()) writingMs += pauseMs
    await wait(pauseMs)
  }
}
