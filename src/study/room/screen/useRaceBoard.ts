import { keepPreviousData, useInfiniteQuery, useQuery } from '@tanstack/react-query'
import { raceBoardPages } from '../data/raceBoardPages'
import { boardQueryKey, fetchStudyBoardPage, liveRoomQuery } from '../data/roomQueries'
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
  return { top, around, head: pages[0], entries: raceBoardEntries(pages, isFarDown ? around.data : undefined), loaded }
}

export type RaceBoard = ReturnType<typeof useRaceBoard>
