import { z } from 'zod'
import { readStored, writeStored } from '@/core/storage/localStore'
import type { TimerState } from '../records/timer'
import { iso, timerElapsedSeconds } from './timerEngine'

// If the device's clock is set back during a round, the stored instants give too few minutes. What this window saw last
// tells that it has happened, and how many minutes there were.

const lookKey = 'study.timer.last-look'
const lookSchema = z.object({ at: z.number(), elapsedSeconds: z.number(), updatedAt: z.number() })

/** A copy is kept each minute, because the clock can also be set back while the app is closed. */
let lastLook = readStored(lookKey, lookSchema) ?? { at: 0, elapsedSeconds: 0, updatedAt: 0 }

export function noteLook(timer: TimerState, now: number) {
  const look = { at: now, elapsedSeconds: timerElapsedSeconds(timer, now), updatedAt: timer.updatedAt }
  const minuteOf = ({ elapsedSeconds }: typeof lastLook) => Math.floor(elapsedSeconds / 60)
  if (look.updatedAt !== lastLook.updatedAt || minuteOf(look) !== minuteOf(lastLook)) writeStored(lookKey, look)
  lastLook = look
}

/**
 * Returns the elapsed seconds of the last look if the clock has been set back since, and null otherwise. It is null too
 * if the timer has changed since, for example because another window has already corrected it.
 */
export const secondsBeforeSetBack = ({ updatedAt }: TimerState, now: number) =>
  updatedAt === lastLook.updatedAt && now < lastLook.at - 1000 ? lastLook.elapsedSeconds : null

/** Restarts the running segment from the elapsed time of the last look, so that a clock set back costs no minutes. */
export function withKeptCount(timer: TimerState, now: number): TimerState {
  const elapsedSeconds = secondsBeforeSetBack(timer, now)
  if (elapsedSeconds === null) return timer
  const endsAt = iso(now + 1000 * (timer.durationSeconds - elapsedSeconds))
  return { ...timer, elapsedSeconds, segmentStartedAt: iso(now), endsAt }
}
