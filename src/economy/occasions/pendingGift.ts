import { z } from 'zod'
import { readStored, removeStored, writeStored } from '@/core/storage/localStore'

const storageKey = 'velmor-pending-occasion:v1'

const pendingGiftSchema = z.object({
  slug: z.string(),
  amount: z.number(),
  token: z.string(),
  src: z.string().nullable().catch(null),
  theme: z.string(),
  title: z.string(),
  giftLabel: z.string(),
})

/** A guest's draw, which waits on the device until there is an account to claim it for. No wipe removes it. */
export type PendingOccasionGift = z.infer<typeof pendingGiftSchema>

export const readPendingOccasionGift = () => readStored(storageKey, pendingGiftSchema)

export function writePendingOccasionGift(gift: PendingOccasionGift | null) {
  if (gift) writeStored(storageKey, gift)
  else removeStored(storageKey)
}
