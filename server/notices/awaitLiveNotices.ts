import { setTimeout as wait } from 'node:timers/promises'
import type { LiveNotice } from '@/notices/live/liveNotice'

const longestHoldMs = 25_000
const checkEveryMs = 100

/**
 * The long poll. Returns the notices after the cursor. If there are none, it first waits until one arrives, the client
 * disconnects or the time limit is reached.
 */
export async function awaitLiveNotices(notices: () => readonly LiveNotice[], after: number, gone: AbortSignal) {
  // A cursor from before a restart or reset of the server may point past the end of the list.
  const from = Math.min(after, notices().length)
  for (let heldMs = 0; heldMs < longestHoldMs && notices().length <= from && !gone.aborted; heldMs += checkEveryMs) {
    await wait(checkEveryMs, undefined, { ref: false })
  }
  return { after: notices().length, notices: notices().slice(from) }
}
