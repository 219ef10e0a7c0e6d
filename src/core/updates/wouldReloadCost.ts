import { isPageHeld } from '../pageHold'
import { minuteMs } from '../time/durations'
import { wait } from '../time/wait'
import { isTimedQuestionOpen } from '../timedQuestion'
import { hasTypedText, isWriting } from '../typedText'

/** Tells whether a reload would lose words or a photo that are not sent yet, break off some work, or stop the music. */
export const wouldReloadCost = () =>
  isPageHeld() || navigator.mediaSession?.playbackState === 'playing' || hasTypedText()

/** Tells whether even an update that must be made has to wait. */
export const isOccupied = () => isPageHeld() || isTimedQuestionOpen() || isWriting()

const longestRestMs = 5 * minuteMs
const pauseMs = 1000

/**
 * Resolves once the student neither writes nor answers against a clock, and nothing is being sent or recorded. Even an
 * update that must be made lets a text be finished, because words would be lost or a note closed. It doesn't wait for
 * ever: a phone on which nothing happens any more may have been laid aside with a text or a duel open.
 */
export async function whenUnoccupied() {
  let usedAt = performance.now()
  const noteUse = () => {
    usedAt = performance.now()
  }
  const uses = ['input', 'pointerdown']
  for (const type of uses) window.addEventListener(type, noteUse, true)
  while (isPageHeld() || (isOccupied() && performance.now() - usedAt < longestRestMs)) await wait(pauseMs)
  for (const type of uses) window.removeEventListener(type, noteUse, true)
}
