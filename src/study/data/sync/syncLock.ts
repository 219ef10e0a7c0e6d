import { withWebLock } from '@/core/lock/webLock'
import { randomId } from '@/core/randomId'
import { readText, removeStored, writeText } from '@/core/storage/localStore'

const lockName = 'orvane-study-sync'
const leaseKey = 'orvane-study-sync-lease'
const waitLimit = 10_000
const leaseLife = 15_000

/** Lets one window at a time talk to the server about study data. */
export async function withStudySyncLock(work: () => Promise<void>) {
  if (navigator.locks) return withWebLock(lockName, work, waitLimit)

  // Without locks a window leaves word for how long it is at work; the others leave the work to it.
  const takenUntil = Number(readText(leaseKey)?.split(':')[0] ?? 0)
  if (takenUntil > Date.now()) return
  const lease = `${Date.now() + leaseLife}:${randomId()}`
  writeText(leaseKey, lease)
  try {
    await work()
  } finally {
    if (readText(leaseKey) === lease) removeStored(leaseKey)
  }
}
