import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { failsAtOnce } from '@/core/api/failsAtOnce'
import { trackEvent } from '@/core/telemetry/telemetry'
import { FeatureCardSkeleton } from '@/ui/surfaces/FeatureCard'
import { fetchLeague, leagueQueryKey } from '../data/league'
import type { RoomActivity } from '../presence/ownPresence'
import { LeagueChip } from './LeagueChip'
import { LeagueResultSheet } from './LeagueResultSheet'
import { LeagueSheet } from './LeagueSheet'
import { useLeagueResult } from './useLeagueResult'

interface LeagueViewProps {
  /** True while the student can see the room. Only then is the league fetched. */
  visible: boolean
  now: number
  doing: RoomActivity | null
  /** Opens the tutor with the start of a question. */
  onAskFresh?: (draft: string) => void
}

/** The weekly league in the study room: its card, its sheet and last week's result. */
export function LeagueView({ visible, now, doing, onAskFresh }: LeagueViewProps) {
  const [isOpen, setIsOpen] = useState(false)
  const { data: league, errorUpdateCount } = useQuery({
    ...failsAtOnce,
    queryKey: leagueQueryKey,
    queryFn: fetchLeague,
    enabled: visible,
    refetchInterval: ({ state }) => visible && (state.status === 'error' ? 10_000 : isOpen ? 20_000 : 60_000),
    staleTime: 15_000,
    retry: false,
  })
  const result = useLeagueResult(league?.result ?? null, visible)
  const close = () => setIsOpen(false)

  function askQuiz(ask: (draft: string) => void) {
    trackEvent('league_quiz')
    close()
    ask('یه آزمونک ۵ سؤالی بساز از فصل ')
  }

  // A query without data counts as loading again while it is repeated, which would make the room jump.
  if (!league) return errorUpdateCount > 0 ? null : <FeatureCardSkeleton />
  return (
    <>
      {league.enabled && (
        <LeagueChip
          league={league}
          now={now}
          onOpen={() => {
            setIsOpen(true)
            trackEvent('league_open')
          }}
        />
      )}
      <LeagueSheet
        open={isOpen}
        league={league}
        now={now}
        doing={doing}
        onClose={close}
        onAskQuiz={onAskFresh && (() => askQuiz(onAskFresh))}
      />
      <LeagueResultSheet result={result.shown} tiers={league.tiers} onClose={result.close} />
    </>
  )
}
