import { minuteMs } from '../time/durations'
import { wait } from '../time/wait'

const fields = 'textarea, input:not([type="checkbox"], [type="radio"], [type="range"], [type="hidden"])'

const holdsWords = (field: Element | null) =>
  field?.matches(fields) === true && (field as HTMLInputElement | HTMLTextAreaElement).value !== ''

/** Tells whether a reload would lose words or a photo that are not sent yet, or stop the music. */
export const wouldReloadCost = () =>
  navigator.mediaSession?.playbackState === 'playing' || [...document.querySelectorAll(fields)].some(holdsWords)

export const isWriting = () => holdsWords(document.activeElement)

const longestWaitMs = 5 * minuteMs
const pauseMs = 1000

/**
 * Resolves once the student isn't writing. Even an update that must be made lets a question be finished, because its
 * words would be lost. It doesn't wait for ever: a field may just have been left open.
 */
export async function whenDoneWriting() {
  const startedAt = performance.now()
  while (isWriting() && performance.now() - startedAt < longestWaitMs) await wait(pauseMs)
}
