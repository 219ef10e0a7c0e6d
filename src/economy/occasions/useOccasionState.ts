import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { ApiError } from '@/core/api/apiError'
import { useLoadState } from '@/core/api/useLoadState'
import { occasionQuery } from './occasionQueries'
import { nextTickDelayMs, type OccasionInfo, occasionStage, toOccasionInfo } from './occasionTimes'

interface OccasionState {
  /** The occasion while it is announced or open, and otherwise null. */
  occasion: OccasionInfo | null
  /** True while the occasion is announced but its gift can't be opened yet. */
  locked: boolean
  claimed: number | null
  /** False while the first answer is still on its way. */
  known: boolean
  /** Why there is no answer: the server can't be reached, or it has failed. */
  trouble: 'offline' | 'failed' | null
  retry: () => Promise<unknown>
  /** The device's time. It only moves when a countdown text may change. */
  now: number
}

/** A timer may fire a little early, and the text would then not change. */
const tickMarginMs = 50

export function useOccasionState(signedIn: boolean): OccasionState {
  const query = useQuery(occasionQuery(signedIn ? 'me' : 'public'))
  const answer = query.data
  const info = answer?.data.occasion ? toOccasionInfo(answer.data.occasion, answer.at) : null
  const now = useOccasionClock(info, answer?.at)
  const stage = info ? occasionStage(info, now) : 'hidden'
  const { error, isPaused, isFetching } = query
  // What the device has heard before the sign-in doesn't tell whether the student has the gift already.
  const isAnswered = query.dataUpdatedAt > 0
  const load = useLoadState({ data: isAnswered ? answer : undefined, isError: query.isError, isPaused, isFetching })
  // An answer that is only late may still come.
  const isMissing = load === 'offline' && (error !== null || isPaused)
  const isLost = !error || (error instanceof ApiError && error.status === 0)
  return {
    occasion: stage === 'hidden' ? null : info,
    locked: stage === 'announced',
    claimed: stage === 'open' ? (answer?.data.claimed ?? null) : null,
    known: isAnswered || isMissing,
    trouble: isMissing ? (isLost ? 'offline' : 'failed') : null,
    retry: query.refetch,
    now,
  }
}

function useOccasionClock(info: OccasionInfo | null, answeredAt: number | undefined) {
  const [now, setNow] = useState(Date.now)

  // The clock stands still while there is no occasion, so it has to catch up when an answer brings one.
  useEffect(() => {
    if (answeredAt === undefined) return
    const tick = () => setNow(Date.now())
    tick()
    // Timers don't run while the phone sleeps.
    document.addEventListener('visibilitychange', tick)
    return () => document.removeEventListener('visibilitychange', tick)
  }, [answeredAt])

  const delayMs = info && nextTickDelayMs(info, now)
  const dueAt = delayMs === null ? null : now + delayMs + tickMarginMs
  useEffect(() => {
    if (dueAt === null) return
    const timer = setTimeout(() => setNow(Date.now()), dueAt - Date.now())
    return () => clearTimeout(timer)
  }, [dueAt])
  return now
}
