import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { whenScreenIsFree } from '@/notices/whenScreenIsFree'
import type { LeagueResult, LeagueState } from '../../data/records/room'
import { leagueQueryKey, markLeagueResultSeen } from '../data/league'

const pauseMs = 700

/**
 * Returns last week's result once, after a short pause and when nothing is in its way, and tells the server that the
 * student has seen it.
 */
export function useLeagueResult(pending: LeagueResult | null, visible: boolean) {
  const [shown, setShown] = useState<LeagueResult | null>(null)
  const acknowledge = useAcknowledgement()

  useEffect(() => {
    if (!pending || shown || !visible) return
    return whenScreenIsFree(() => {
      setShown(pending)
      trackEvent('league_result_seen')
      acknowledge(pending.week)
    }, pauseMs)
  }, [pending, shown, visible, acknowledge])
  return { shown, close: () => setShown(null) }
}

function useAcknowledgement() {
  const cache = useQueryClient()
  async function forget(week: string) {
    // A fetch that was under way would bring the result back, and the student would see it twice.
    await cache.cancelQueries({ queryKey: leagueQueryKey })
    cache.setQueryData<LeagueState>(leagueQueryKey, league =>
      league?.result?.week === week ? { ...league, result: null } : league,
    )
  }
  // After a failure the server goes on reporting the result, so it is shown again.
  const { mutate } = useMutation({
    mutationFn: markLeagueResultSeen,
    networkMode: 'always',
    onMutate: forget,
    onSuccess: (_, week) => forget(week),
  })
  return mutate
}
