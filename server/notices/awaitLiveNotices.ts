import { setTimeout as wait } from 'node:timers/promises'
import type { LiveNotice } from '@/notices/live/liveNotice'

const longestHold = 25_000
const checkEvery = 100

/** What came after the cursor; without news it holds the answer back for a while. */
export async function awaitLiveNotices(notices: () => readonly LiveNotice[], after: number, gone: AbortSignal) {
  // A cursor from before the server began anew.
  const from = Math.min(after, notices().length)
  for (let held = 0; held < longestHold && notices().length <= from && !gone.aborted; held += checkEvery) {
    await wait(checkEvery, undefined, { ref: false })
  }
  return { after: notices().length, notices: notices().slice(from) }
}
