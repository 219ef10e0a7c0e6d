import { authedFetch } from '@/core/api/apiFetch'
import { timeoutSignal } from '@/core/api/timeoutSignal'
import { wait } from '@/core/time/wait'

// Dozens of covers are asked for at once. Few are fetched at a time, and those that nobody has seen yet go first.

type Priority = 'first' | 'recheck'

const slots = 4
const longestFetchMs = 45_000
const retryDelaysMs = [800, 2000]

let inFlight = 0
const waiting: Record<Priority, (() => void)[]> = { first: [], recheck: [] }

async function takeSlot(priority: Priority) {
  if (inFlight < slots) inFlight++
  else await new Promise<void>(resolve => waiting[priority].push(resolve))
}

function freeSlot() {
  const next = waiting.first.shift() ?? waiting.recheck.shift()
  if (next) next()
  else inFlight--
}

/** The image, or null when there is none or the server can't be reached. */
export async function fetchCoverBlob(address: string, priority: Priority = 'first'): Promise<Blob | null> {
  for (let attempt = 0; ; attempt++) {
    await takeSlot(priority)
    const result = await tryFetch(address).finally(freeSlot)
    const delayMs = retryDelaysMs[attempt]
    if (result !== 'retry') return result
    if (delayMs === undefined) return null
    await wait(delayMs)
  }
}

async function tryFetch(address: string): Promise<Blob | null | 'retry'> {
  try {
    // On a dead line the few slots would be taken for good.
    const response = await authedFetch(address, { signal: timeoutSignal(longestFetchMs) })
    if (response.ok) return await response.blob()
    return response.status === 429 || response.status >= 500 ? 'retry' : null
  } catch {
    return 'retry'
  }
}
