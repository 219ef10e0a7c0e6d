import { z } from 'zod'
import { readStored, removeStored, writeStored } from '@/core/storage/localStore'
import { dayMs } from '@/core/time/durations'

// Some browsers run the frame in the app's own process. A script of the page that never ends then stops the whole app,
// and would do so again each time the page is opened. So a page leaves a mark before its scripts start, and the marks go as
// soon as the app has gone on.
//
// The phone may also have ended the app just then. So the page is opened once without its scripts, which leaves a mark too,
// and then they have another try. After the second failure they stay off for a day.

const keyOf = (resourceId: string) => `html-start:${resourceId}`

const readMarks = (resourceId: string) =>
  (readStored(keyOf(resourceId), z.array(z.number())) ?? []).filter(at => Math.abs(Date.now() - at) < dayMs)

const addMark = (resourceId: string) => writeStored(keyOf(resourceId), [...readMarks(resourceId), Date.now()])

/** Is asked whenever a page is opened. Returns true if its scripts must not run this time. */
export function seemsEndless(resourceId: string) {
  const { length } = readMarks(resourceId)
  if (length === 1) addMark(resourceId)
  return length === 1 || length > 2
}

/** Marks that the page's scripts are about to start. Returns the function that takes the marks away. */
export function markStart(resourceId: string) {
  const goOn = () => removeStored(keyOf(resourceId))
  addMark(resourceId)
  window.addEventListener('pagehide', goOn, { once: true })
  document.addEventListener('visibilitychange', goOn, { once: true })
  return goOn
}
