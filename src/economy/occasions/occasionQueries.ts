import { queryOptions, useQueryClient } from '@tanstack/react-query'
import { z } from 'zod'
import { readStored, writeStored } from '@/core/storage/localStore'
import { fetchMyOccasion, fetchPublicOccasion } from './occasionApi'
import { type OccasionMe, occasionMeSchema } from './occasionRecords'

const reads = {
  me: { storageKey: 'velmor.occasion.me:v1', fetchAnswer: fetchMyOccasion },
  public: { storageKey: 'velmor.occasion.public:v1', fetchAnswer: fetchPublicOccasion },
}
type OccasionRead = keyof typeof reads

/** An answer with the device's time of its arrival, from which the difference to the server's clock is worked out. */
const cachedAnswerSchema = z.object({ data: occasionMeSchema, at: z.number() })

function saveOccasionCache(which: OccasionRead, data: OccasionMe, at = Date.now()) {
  writeStored(reads[which].storageKey, { data, at })
}

function readCache(which: OccasionRead) {
  const cached = readStored(reads[which].storageKey, cachedAnswerSchema)
  // After the device's clock was set back, the answer would give a wrong skew and stay fresh until the clock caught up.
  return cached && cached.at <= Date.now() ? cached : undefined
}

export function occasionQuery(which: OccasionRead) {
  return queryOptions({
    queryKey: ['occasion', which],
    queryFn: async ({ signal }) => {
      const data = await reads[which].fetchAnswer()
      const at = Date.now()
      // A claim cancels this fetch. Its late answer must not replace the claimed amount on the device either.
      if (!signal.aborted) saveOccasionCache(which, data, at)
      return { data, at }
    },
    staleTime: 300_000,
    // A new device has heard of the occasion on the sign-in page. Until the account's own answer comes, which tells what
    // it has received, that keeps the card's place on home.
    initialData: () => readCache(which) ?? readCache('public'),
    initialDataUpdatedAt: () => readCache(which)?.at ?? 0,
  })
}

/** Returns a function that writes a claimed amount into the cached answer, so that no screen has to fetch it. */
export function usePatchOccasionClaimed() {
  const client = useQueryClient()
  return async (amount: number) => {
    const { queryKey } = occasionQuery('me')
    await client.cancelQueries({ queryKey })
    const cached = client.getQueryData(queryKey)
    if (!cached) {
      void client.invalidateQueries({ queryKey })
      return
    }
    // `at` belongs to the answer's `server_time`. Renewing it would shift the server's clock.
    const patched = { data: { ...cached.data, claimed: amount }, at: cached.at }
    saveOccasionCache('me', patched.data, patched.at)
    client.setQueryData(queryKey, patched)
  }
}
