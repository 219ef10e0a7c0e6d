import { readText, removeStored, writeText } from '@/core/storage/localStore'
import { dayMs } from '@/core/time/durations'

// Some browsers run the frame in the app's own process. A script of the page that never ends then stops the whole app,
// and would do so again each time the page is opened. So a page leaves a mark before its scripts start, and the mark goes
// as soon as the app has gone on. The phone may also have ended the app just then, so the mark counts for a day only.

const keyOf = (resourceId: string) => `html-start:${resourceId}`

/** Returns true if the app has not gone on after the page's scripts were last started. */
export const seemsEndless = (resourceId: string) => Math.abs(Date.now() - Number(readText(keyOf(resourceId)))) < dayMs

/** Marks that the page's scripts are about to start. Returns the function that takes the mark away. */
export function markStart(resourceId: string) {
  const mark = String(Date.now())
  const goOn = () => {
    if (readText(keyOf(resourceId)) === mark) removeStored(keyOf(resourceId))
  }
  writeText(keyOf(resourceId), mark)
  window.addEventListener('pagehide', goOn, { once: true })
  document.addEventListener('visibilitychange', goOn, { once: true })
  return goOn
}
