import { isPageHeld } from '../pageHold'
import { minuteMs } from '../time/durations'
import { wait } from '../time/wait'

const fields = 'textarea, input:not([type="checkbox"], [type="radio"], [type="range"], [type="hidden"])'

const holdsWords = (field: Element | null) =>
  field?.matches(fields) === true && (field as HTMLInputElement | HTMLTextAreaElement).value !== ''

/** Tells whether a reload would lose words or a photo that are not sent yet, break off some work, or stop the music. */
export const wouldReloadCost = () =>
  isPageHeld() ||
  navigator.mediaSession?.playbackState === 'playing' ||
  [...document.querySelectorAll(fields)].some(holdsWords)

export const isWriting = () => holdsWords(document.activeElement)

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
