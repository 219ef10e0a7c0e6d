import { keepPreviousData, useInfiniteQuery, useQuery } from '@tanstack/react-query'
import { boardQueryKey, fetchStudyBoardPage, liveRoomQuery, raceBoardPages } from '../data/roomQueries'
import { countLoaded, raceBoardEntries, selfWindowStart, windowSize } from './raceBoardEntries'

/** Today's race from its top, and the people around a student who is further down. */
export function useRaceBoard(active: boolean) {
  const top = useInfiniteQuery({ ...raceBoardPages, ...liveRoomQuery(active) })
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
