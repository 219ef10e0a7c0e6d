import { useQuery } from '@tanstack/react-query'
import { type LoadState, useLoadState } from '@/core/api/useLoadState'
import { useScreenSeen } from '@/ui/env/screenActive'
import type { PresenceEntry } from '../../data/records/room'
import { shownTimer, useStudyStore } from '../../data/store/studyStore'
import { presenceQueryKey } from '../../data/sync/presenceQueryKey'
import { fetchPresencePage, liveRoomQuery } from '../data/roomQueries'
import { localSelfEntry, mergePresence, ownRoomActivity } from './ownPresence'

const firstPeople = 8

export interface PresenceView {
  /** The first people of the room. The student is the first of them while their timer runs. */
  people: PresenceEntry[]
  total: number
  self: PresenceEntry | null
  /** Tells whether the room is loading or out of reach. */
  load: LoadState
}

export const useOwnActivity = () => useStudyStore(state => ownRoomActivity(shownTimer(state)))

/** Returns who is studying right now. */
export function usePresence(): PresenceView {
  const first = useQuery({
    ...liveRoomQuery(useScreenSeen()),
    queryKey: [...presenceQueryKey, 0, firstPeople],
    queryFn: () => fetchPresencePage(0, firstPeople),
  })
  const timer = useStudyStore(shownTimer)
  const avatar = useStudyStore(state => state.preferences.avatar)
  const self = localSelfEntry(timer, avatar)
  const { data, isPaused, isFetching, errorUpdateCount } = first
  // A query without data counts as loading again while it is repeated, which would make the cards flicker.
  const load = useLoadState({ data, isPaused, isFetching, isError: errorUpdateCount > 0 })
  return { ...mergePresence(data, self), self, load }
}
