// The diary knows when the student really studied, and the server's minutes are compared with it. She studies from her
// press on start to her press on pause, on whichever device she pressed. The screen that she pressed last stops her too:
// when its time is up, and where a stopwatch asks whether she is still there and gets no answer.
import type { Round } from '@server/study/state'
import { minuteMs } from '@/core/time/durations'
import type { TimerState } from '@/study/data/records/timer'
import { nextCheckin } from '@/study/data/timer/timerEngine'

interface Span {
  round: string
  device: string
  from: number
  /** Null while she studies. */
  to: number | null
  endsAt: number
  /** When she will be asked, or null for a round that never asks. */
  asksAt: number | null
  isUnanswered: boolean
}

const checkinMs = 50 * minuteMs
const graceMs = 5 * minuteMs

export function createDiary() {
  const spans: Span[] = []

  /** Returns when she studied last. */
  function last(now: number): Span | undefined {
    const span = spans.at(-1)
    if (!span || span.to !== null) return span
    const { asksAt, endsAt } = span
    span.isUnanswered = asksAt !== null && now >= asksAt + graceMs
    if (span.isUnanswered) span.to = asksAt
    else if (now >= endsAt) span.to = endsAt
    return span
  }

  return {
    last,

    /** Notes that she studies from now on, as the running timer of this device shows. */
    start(from: number, device: string, timer: TimerState) {
      const before = last(from)
      if (before?.to === null) before.to = from
      const checkin = nextCheckin(timer)
      // After a late answer the round goes on from the question, whatever a screen shows that has not heard of that.
      const asksAt = checkin && (before?.isUnanswered ? from + checkinMs : checkin.dueAt)
      const endsAt = Date.parse(timer.endsAt!)
      spans.push({ round: timer.sessionId!, device, from, to: null, endsAt, asksAt, isUnanswered: false })
    },

    /** Returns her rounds as the server should have them. */
    rounds(now: number) {
      last(now)
      const rounds: Record<string, Round> = {}
      for (const { round, from, to } of spans) {
        const elapsed_seconds = (rounds[round]?.elapsed_seconds ?? 0) + ((to ?? now) - from) / 1000
        rounds[round] = { status: 'completed', elapsed_seconds, completed_at: to ?? now } as Round
      }
      return rounds
    },
  }
}
