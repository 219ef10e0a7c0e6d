import { z } from 'zod'
import { create } from 'zustand'
import { persist } from 'zustand/middleware'
import { stateStorage } from '@/core/storage/stateStorage'

const pointsSchema = z.object({ balance: z.number().int().min(0), sentAt: z.number() })

interface PointsStore extends z.infer<typeof pointsSchema> {
  /**
   * Takes the balance from the answer to a request that was sent at `sentAt`, unless a later request has already
   * brought one.
   */
  adopt: (balance: number, sentAt: number) => void
}

/** The afarin balance as the device believes it, whichever answer told it last. */
export const usePointsStore = create<PointsStore>()(
  persist(
    (set, get) => ({
      balance: 0,
      sentAt: 0,
      adopt: (balance, sentAt) => {
        const last = get().sentAt
        // A last time in the future comes from a clock that was set back since.
        const isLate = last <= Date.now() && sentAt < last
        if (Number.isFinite(balance) && !isLate) set({ balance: Math.max(0, Math.floor(balance)), sentAt })
      },
    }),
    {
      name: 'study-points:v2',
      partialize: ({ balance, sentAt }) => ({ balance, sentAt }),
      storage: stateStorage(pointsSchema),
    },
  ),
)

export const useAfarinBalance = () => usePointsStore(points => points.balance)

export const useAfarinBalanceKnown = () => usePointsStore(points => points.sentAt > 0 || points.balance > 0)

/** Hands on the balance that an answer carried, if it carried one, with the time at which its request was sent. */
export function adoptAfarinBalance(balance: number | null | undefined, sentAt: number) {
  if (typeof balance === 'number') usePointsStore.getState().adopt(balance, sentAt)
}
