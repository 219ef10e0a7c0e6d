import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { subscribeDayChange } from '@/core/time/boundaries'
import { invalidateDuels } from '@/duel/data/invalidateDuels'
import { invalidateAfarin } from '@/economy/afarinQuery'
import { invalidateMyExams } from '@/exams/data/examQueries'
import { presenceQueryKey } from '@/study/data/sync/presenceQueryKey'
import { challengeQueryKey } from '@/study/room/data/challengeKey'

/** A device's clock may be a little ahead, and the server would then still tell of the old day. */
const clockErrorMs = 15_000

/**
 * After midnight, fetches anew what holds for one day: the free duel, the challenge, the race with its prizes, the pace
 * towards the exams and the afarin earned today.
 */
export function useNewDay() {
  const client = useQueryClient()
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const unsubscribe = subscribeDayChange(() => {
      clearTimeout(timer)
      timer = setTimeout(() => {
        void invalidateDuels(client)
        void invalidateMyExams(client)
        void invalidateAfarin(client)
        void client.invalidateQueries({ queryKey: challengeQueryKey })
        void client.invalidateQueries({ queryKey: presenceQueryKey })
      }, clockErrorMs)
    })
    return () => {
      unsubscribe()
      clearTimeout(timer)
    }
  }, [client])
}
