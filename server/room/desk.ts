import { z } from 'zod'
import { lenientTextOrNull } from '@/core/records/lenientFields'
import { dayMs, minuteMs } from '@/core/time/durations'
import { stopwatchCapSeconds, type TimerMode } from '@/study/data/records/preferences'
import { normalizeTimer } from '@/study/data/timer/timerEngine'
import { tehranDay } from '../core/clock'
import type { Account } from '../core/state'
import { studyDays } from '../study/days'
import { focusRulesOf } from '../study/focusRules'
import type { Round } from '../study/state'

// Where a real student is, told from what the devices sent about the timer.

/** What somebody who sits in the room is doing. */
export interface Desk {
  activity: 'focus' | 'break' | 'paused'
  mode: TimerMode
  book_id: number | null
  topic_id: string | null
  started_at: number
  /** Null where nobody can tell. */
  ends_at: number | null
}

/** A device may tell a little late that its round is over. */
const lateMs = 2 * minuteMs
/** Whoever doesn't come back from a pause or a break for so long has left. */
const awayMs = 30 * minuteMs

const openRound = ({ study }: Account) =>
  Object.values(study.rounds).find(({ status }) => status === 'running' || status === 'paused')

/** How long a round can get without another word from its device. */
function limitMs(student: Account, { mode, planned_seconds, checked_blocks }: Round) {
  const { checkin_minutes, checkin_grace_minutes } = focusRulesOf(student)
  const toNextCheckin = 60 * ((checked_blocks + 1) * checkin_minutes + checkin_grace_minutes)
  return 1000 * Math.min(planned_seconds, stopwatchCapSeconds, mode === 'stopwatch' ? toNextCheckin : Infinity)
}

/** When a running round reaches its limit, or its student is thought to have left it paused. */
function endOf(student: Account, round: Round) {
  const { segment_started_at: since, elapsed_seconds } = round
  if (since === null) return round.started_at + limitMs(student, round) + awayMs
  return since + Math.max(0, limitMs(student, round) - 1000 * elapsed_seconds)
}

/** Returns null while the student is not in the room. */
export function deskOf(student: Account, now: number): Desk | null {
  const round = openRound(student)
  if (!round) return breakDesk(student, now)
  const isRunning = round.segment_started_at !== null
  const end = endOf(student, round)
  if (now > end + lateMs) return null
  const { mode, book_id, topic_id, started_at } = round
  const ends_at = isRunning && mode !== 'stopwatch' ? end : null
  return { activity: isRunning ? 'focus' : 'paused', mode, book_id, topic_id, started_at, ends_at }
}

/**
 * Between two rounds nothing but the timer itself tells that the student is still there. It is stored as the device sent
 * it, so nothing in it may spoil what others are shown.
 */
function breakDesk({ study }: Account, now: number): Desk | null {
  if (!study.timer) return null
  const timer = normalizeTimer(study.timer)
  const ends_at = timer.endsAt === null ? null : Date.parse(timer.endsAt)
  const isOver = now > (ends_at === null ? timer.updatedAt + awayMs : ends_at + lateMs)
  if (timer.phase === 'focus' || !timer.sessionId || isOver || timer.updatedAt > now + lateMs) return null
  return {
    activity: timer.status === 'paused' ? 'paused' : 'break',
    mode: timer.mode,
    ...placeSchema.parse({ book_id: timer.bookId, topic_id: timer.topicId }),
    started_at: timer.startedAt === null ? timer.updatedAt : Date.parse(timer.startedAt),
    ends_at,
  }
}
const placeSchema = z.object({
  book_id: z.int().nullable().catch(null),
  topic_id: lenientTextOrNull,
})

/** Returns the seconds of focus of any day, given the midnight that began it, with what the open round has so far. */
export function secondsByDay(student: Account, now: number): (midnight: number) => number {
  const finished = new Map(studyDays(student, now).map(({ date, focus_seconds }) => [date, focus_seconds]))
  const round = openRound(student)
  // Like a finished round, the open one counts as unbroken up to its end.
  const to = round ? Math.min(now, endOf(student, round)) : 0
  const runningMs = round?.segment_started_at ? Math.max(0, to - round.segment_started_at) : 0
  const from = to - runningMs - 1000 * (round?.elapsed_seconds ?? 0)
  return midnight => {
    const openMs = Math.min(to, midnight + dayMs) - Math.max(from, midnight)
    return (finished.get(tehranDay(midnight)) ?? 0) + Math.max(0, Math.floor(openMs / 1000))
  }
}

export const secondsOfDay = (student: Account, midnight: number, now: number) => secondsByDay(student, now)(midnight)
