import { withWebLock } from '@/core/lock/webLock'
import { randomId } from '@/core/randomId'
import { readText, removeStored, writeText } from '@/core/storage/localStore'

const lockName = 'orvane-study-sync'
const leaseKey = 'orvane-study-sync-lease'
const waitLimitMs = 10_000
const leaseLifeMs = 15_000

/** Lets only one window at a time send the study outbox. */
export async function withStudySyncLock(work: () => Promise<void>) {
  if (navigator.locks) return withWebLock(lockName, work, waitLimitMs)

  // Without the Web Locks API, a window writes a lease with an expiry time to localStorage. While the lease is valid,
  // other windows skip the work instead of waiting: the outbox is shared, so its holder sends their events too.
  const takenUntil = Number(readText(leaseKey)?.split(':')[0] ?? 0)
  if (takenUntil > Date.now()) return
  const lease = `${Date.now() + leaseLifeMs}:${randomId()}`
  writeText(leaseKey, lease)
  try {
    await work()
  } finally {
    if (readText(leaseKey) === lease) removeStored(leaseKey)
  }
}
