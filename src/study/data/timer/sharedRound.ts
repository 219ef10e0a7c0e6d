import { readText, removeStored, writeText } from '@/core/storage/localStore'
import { minuteMs } from '@/core/time/durations'
import { wait } from '@/core/time/wait'
import type { TimerState } from '../records/timer'
import { missedCheckin, nextCheckin } from './timerEngine'

// A focus round runs on all of the student's devices at once, and each of them holds only a copy. One rule keeps an
// outdated copy from costing or inventing minutes:
//
//   The server says which round is open, and a device asks it before it pauses or ends a round by itself. Only a device
//   on which the student has worked with the round may go ahead when there is no answer.
//
// The server can't know of a pause that was made without a network. So a device that only watches a round leaves its end
// for some minutes to the one that is worked with.
//
// A student can't study two rounds at once. If she begins one on a device that hasn't heard of the other, the server
// keeps the later one open. The device of the earlier one then reports what was done of it up to that moment.
//
// What was done without a network is settled when the device hears the server again:
//
//   What a device has stopped by itself only stays so if the server's data agrees. What the student has pressed holds. The
//   first press starts from what the round had really counted by then, and all that followed on this device is added.
//
// If the round was already over when she went on with it, the same is a new round, which starts from nothing.
//
// `mayActAlone` is the asking, `mergeTimer` takes the server's word, and `settleApart` settles what was done without it.
// `roundThatGivesWay` finds the earlier of two rounds.

/** Returns true while a focus round is running or paused. */
export const isRoundOn = (timer: TimerState) => timer.phase === 'focus' && timer.status !== 'idle'

// The note marks the round that is not this device's own. If it can't be stored, a round thus still ends offline.
const takenOverKey = 'study.timer.taken-over'

/** Notes that this device knows the round only from the server. */
export const noteTakenOver = (timer: TimerState) => writeText(takenOverKey, timer.sessionId ?? '')

/** Makes the round this device's own, because the student has started, resumed or confirmed it here. */
export const claimRound = () => removeStored(takenOverKey)

export const isTakenOver = (timer: TimerState) => isRoundOn(timer) && readText(takenOverKey) === timer.sessionId

/**
 * Returns the check-in at which a stopwatch has to stop before the student pauses or ends it, or null. She may tap
 * while the device still asks the server, and hours that nobody studied would count. A device that only watches the
 * round leaves it alone, because she may have confirmed the check-in elsewhere.
 */
export const missedHere = (timer: TimerState, now: number) => (isTakenOver(timer) ? null : missedCheckin(timer, now))

/** The question to the server that `mayActAlone` has asked last for the student's own device. */
let asking: Promise<unknown> | null = null

/** Resolves when the student's own device has its answer or waits no longer. */
export const whenServerAsked = async () => void (await asking)

/**
 * Merges the server's current data into the store. Resolves to false if that was not possible. After a failure it does so
 * for a while without another call, unless it is told to ask `again`.
 */
export type HearServer = (again?: boolean) => Promise<boolean>

const askAgainMs = 1000

/**
 * Asks the server for the student's own device, which doesn't wait for long. The wait is short while it holds back the
 * alarm. A device that notices the end late has been asleep, so it has probably missed more. Its network needs time to
 * wake, and until then it refuses each call.
 */
async function hearInTime(timer: TimerState, hearServer: HearServer) {
  const dueAt = Math.min(Date.parse(timer.endsAt ?? ''), nextCheckin(timer)?.deadline ?? Number.POSITIVE_INFINITY)
  if (Date.now() - dueAt <= 5000) return Promise.race([hearServer(), wait(3000)])
  let isOver = false
  const limit = wait(10_000).then(() => {
    isOver = true
  })
  while (!isOver && !(await Promise.race([hearServer(true), limit]))) await Promise.race([wait(askAgainMs), limit])
}

const headStartMs = 5 * minuteMs

/**
 * Returns true if the round has run out on a device that only watches it, and the one that is worked with may still say
 * that it goes on. The wait costs no minutes, because the end is booked for when the time ran out.
 */
export function isEndAwaited(timer: TimerState, now = Date.now()) {
  const lateMs = now - Date.parse(timer.endsAt ?? '')
  return lateMs >= 0 && lateMs < headStartMs && !missedCheckin(timer, now) && isTakenOver(timer)
}

/**
 * Asks the server, and resolves to whether this device may now pause or end the timer without the student. The answer
 * may have changed the timer, so the caller must check again that something is due.
 */
export async function mayActAlone(timer: TimerState, hearServer: HearServer): Promise<boolean> {
  if (!isRoundOn(timer)) return true
  if (isEndAwaited(timer)) return false
  if (isTakenOver(timer)) return hearServer()
  asking = hearInTime(timer, hearServer)
  await asking
  return true
}
