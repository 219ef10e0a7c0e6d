import { infiniteQueryOptions, useMutation, useQueryClient } from '@tanstack/react-query'
import { z } from 'zod'
import { ApiError } from '@/core/api/apiError'
import { failsAtOnce } from '@/core/api/failsAtOnce'
import { counted } from '@/core/records/fields'
import { trackEvent } from '@/core/telemetry/telemetry'
import { invalidateDuels } from '@/duel/data/invalidateDuels'
import { presenceListSchema, studyBoardSchema } from '../../data/records/room'
import { presenceQueryKey } from '../../data/sync/presenceQueryKey'
import { roomCardKey } from './invalidateRoomCheers'
import { readRoom, sendRoom } from './readRoom'
import { roomCardSchema } from './roomCard'

export const boardQueryKey = [...presenceQueryKey, 'board'] as const
export const roomCardQueryKey = (presenceId: string) => [...roomCardKey, presenceId] as const

export const fetchPresencePage = (offset = 0, limit = 50) =>
  readRoom(presenceListSchema, `presence?offset=${offset}&limit=${limit}`)

export const fetchStudyBoardPage = (offset = 0, limit = 30) =>
  readRoom(studyBoardSchema, `board?offset=${offset}&limit=${limit}`)

export const fetchRoomCard = (presenceId: string) =>
  readRoom(roomCardSchema, `room/card/${encodeURIComponent(presenceId)}`)

/** Returns the offset of a paged list's next page, or undefined after the last one. */
function nextPageOffset({ offset, items, total }: { offset: number; items: unknown[]; total: number }) {
  const next = offset + items.length
  return items.length > 0 && next < total ? next : undefined
}

/**
 * Today's race, page by page. Whoever reads or prefetches it has to use these options: a plain query would store a single
 * page under the same key, and break every screen that expects a list of them.
 */
export const raceBoardPages = infiniteQueryOptions({
  queryKey: [...boardQueryKey, 'top'],
  queryFn: ({ pageParam }) => fetchStudyBoardPage(pageParam),
  initialPageParam: 0,
  getNextPageParam: nextPageOffset,
})

/** Returns a query's `refetchInterval`: every 15 seconds while it is enabled, and sooner after a failure. */
const roomRefetchInterval = (enabled: boolean) => (query: { state: { status: string } }) =>
  enabled && (query.state.status === 'error' ? 5_000 : 15_000)

/** Options for what the room polls while the student can see it. A failed fetch isn't retried: the next is due soon. */
export const liveRoomQuery = (enabled: boolean) => ({
  ...failsAtOnce,
  enabled,
  refetchInterval: roomRefetchInterval(enabled),
  staleTime: 10_000,
  retry: false,
})

/** True when the person has left the room, which is no failure. */
export const isGoneError = (error: unknown) => error instanceof ApiError && error.status === 404

export const roomCardRetry = (failures: number, error: unknown) => failures < 1 && !isGoneError(error)

const hiddenCountSchema = z.object({ hidden_count: counted })
type HiddenCount = z.infer<typeof hiddenCountSchema>

/** In the order in which the student is offered them. */
export const roomReportReasons = {
  name: 'اسم نامناسب',
  avatar: 'آواتار یا اتاق نامناسب',
  other: 'چیز دیگه',
}
export type RoomReportReason = keyof typeof roomReportReasons

export const hideRoomPerson = async (presence_id: string) =>
  hiddenCountSchema.parse(await sendRoom('POST', 'room/hidden', { presence_id }))

export const reportRoomPerson = async (report: { presence_id: string; reason: RoomReportReason }) =>
  hiddenCountSchema.parse(await sendRoom('POST', 'room/reports', report))

export const unhideRoomPeople = async () => hiddenCountSchema.parse(await sendRoom('DELETE', 'room/hidden'))

/** Wraps one of the calls above. Everything that may show the person is refetched after it. */
export function useRoomMutation<Variables = void>(
  request: (variables: Variables) => Promise<HiddenCount>,
  event?: string,
) {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: (variables: Variables) => request(variables),
    networkMode: 'always',
    onSuccess() {
      if (event) trackEvent(event)
      void cache.invalidateQueries({ queryKey: presenceQueryKey })
      void cache.invalidateQueries({ queryKey: roomCardKey, refetchType: 'none' })
      void invalidateDuels(cache)
    },
  })
}
