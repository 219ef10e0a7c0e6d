import { z } from 'zod'
import { randomId } from '../randomId'
import { readStored, readText, removeStored, writeText } from '../storage/localStore'
import { wait } from '../time/wait'

const leaseKey = 'orvane.auth.refresh.lock.v1'
const leaseMs = 15_000
const longestWaitMs = 20_000
const pauseMs = 75

/** Runs the task under a lock, so that only one window of the app refreshes the session at a time. */
export async function withRefreshLock<T>(task: () => Promise<T>): Promise<T> {
  if (navigator.locks) return await navigator.locks.request('orvane-auth-refresh', task)
  const lease = await takeLease()
  try {
    return await task()
  } finally {
    if (lease && readText(leaseKey) === lease) removeStored(leaseKey)
  }
}

/**
 * Takes a lease in localStorage, as a fallback for browsers without Web Locks. Returns null if it can't be stored or is
 * not free in time; the refresh then goes ahead without it.
 */
async function takeLease(): Promise<string | null> {
  const owner = randomId()
  const deadline = Date.now() + longestWaitMs
  while (Date.now() <= deadline) {
    const held = readStored(leaseKey, z.object({ expiresAt: z.number() }))
    if (!held || held.expiresAt <= Date.now()) {
      const lease = JSON.stringify({ owner, expiresAt: Date.now() + leaseMs })
      if (!writeText(leaseKey, lease)) return null
      if (readText(leaseKey) === lease) return lease
    }
    await wait(pauseMs)
  }
  return null
}
