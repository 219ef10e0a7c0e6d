import { keepPreviousData, useInfiniteQuery, useQuery } from '@tanstack/react-query'
import { minuteMs } from '@/core/time/durations'
import { boardQueryKey, fetchStudyBoardPage, liveRoomQuery, raceBoardPages } from '../data/roomQueries'
import { countLoaded, raceBoardEntries, selfWindowStart, windowSize } from './raceBoardEntries'

/** Today's race from its top, and the people around a student who is further down. */
export function useRaceBoard(active: boolean) {
  const live = liveRoomQuery(active)
  const top = useInfiniteQuery({
    ...raceBoardPages,
    ...live,
    refetchInterval(query) {
      // Every page that the student has scrolled to is asked for again, one after the other.
      const isLong = query.state.status === 'success' && (query.state.data?.pages.length ?? 0) > 2
      return isLong ? active && minuteMs : live.refetchInterval(query)
    },
  })
  const pages = top.data?.pages ?? []
  const loaded = countLoaded(pages)
  const start = selfWindowStart(pages[0], loaded)
  const isFarDown = start !== null
  const around = useQuery({
    ...liveRoomQuery(active && isFarDown),
    queryKey: [...boardQueryKey, 'around', start ?? 0],
    queryFn: () => fetchStudyBoardPage(start ?? 0, windowSize),
    placeholderData: keepPreviousData,
  })
  return { top, around, head: pages[0], entries: raceBoardEntries(pages, isFarDown ? around.data : undefined) }
}

export type RaceBoard = ReturnType<typeof useRaceBoard>
