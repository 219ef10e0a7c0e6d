import { minuteMs } from '../time/durations'
import { readOtaState } from './otaState'

const lifeMs = 10 * minuteMs

let isTaken = false

/** Returns the fragment of the screen on which the bundle was changed, only once, so that the student is back there. */
export function takePendingOtaHash(openedHash: string): string | null {
  if (isTaken) return null
  isTaken = true
  const { pending } = readOtaState()
  if (!pending || !['', '#', '#/'].includes(openedHash) || Date.now() - pending.at > lifeMs) return null
  return pending.hash === '' || pending.hash === '#' ? null : pending.hash
}
