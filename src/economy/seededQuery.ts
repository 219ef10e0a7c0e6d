import type { z } from 'zod'
import { readStored, writeStored } from '@/core/storage/localStore'

// The last answers stand in after a start until the server has answered.

/** Query options that start a query with what the device stores. Its data time is 0, so that it is fetched at once. */
export const seedFromStorage = <Schema extends z.ZodType>(key: string, schema: Schema) => ({
  initialData: () => readStored(key, schema) ?? undefined,
  initialDataUpdatedAt: 0,
})

export const saveToStorage = writeStored

/** For each key, when the request was sent whose answer is in the cache. */
const requestTimes = new Map<string, number>()

/** A query function that remembers when its request was sent. */
export const stampRequestTime =
  <Answer>(key: string, fetcher: () => Promise<Answer>) =>
  async ({ signal }: { signal: AbortSignal }) => {
    const sentAt = Date.now()
    const answer = await fetcher()
    // The cache drops the answer to a request that was given up.
    if (!signal.aborted) requestTimes.set(key, sentAt)
    return answer
  }

export const lastRequestTime = (key: string) => requestTimes.get(key)
