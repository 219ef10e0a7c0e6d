import { sum } from '@/core/sum'
import { startOfTehranDay } from '@/core/time/tehranDays'
import { addDays } from '../../data/days/calendar'
import type { StudyDay } from '../../data/records/replies'
import type { FocusSession } from '../../data/records/timer'
import { minutesPerBookOnDay } from '../plannerTime'

export interface StudyLog {
  /** The minutes of this device's rounds by book id, with free study under null. */
  bookMinutesOn: (day: string) => Map<number | null, number>
  /** The server misses unsent rounds and the device those of other devices, so the larger count wins. */
  minutesOn: (day: string) => number
}

/** Groups the rounds by the day on which they ended, so that a day's figures don't need a pass over all of them. */
export function createStudyLog(sessions: readonly FocusSession[], history: readonly StudyDay[]): StudyLog {
  const sessionsByEnd = new Map<number, FocusSession[]>()
  for (const session of sessions) {
    const midnight = startOfTehranDay(Date.parse(session.completedAt))
    const ofDay = sessionsByEnd.get(midnight)
    if (ofDay) ofDay.push(session)
    else sessionsByEnd.set(midnight, [session])
  }
  const endedOn = (day: string) => sessionsByEnd.get(Date.parse(`${day}T00:00:00+03:30`)) ?? []
  const serverMinutes = new Map(history.map(({ date, focus_seconds }) => [date, focus_seconds / 60]))

  // A round that ended after midnight may have begun on this day.
  const bookMinutesOn = (day: string) => minutesPerBookOnDay([...endedOn(day), ...endedOn(addDays(day, 1))], day)
  return {
    bookMinutesOn,
    minutesOn: day => Math.max(serverMinutes.get(day) ?? 0, sum([...bookMinutesOn(day).values()])),
  }
}

/** Returns whole minutes. Only the sum is rounded, or a week could have more minutes than all weeks together. */
export const studiedOn = (log: StudyLog, ...days: readonly string[]) => Math.round(sum(days.map(log.minutesOn)))

export interface SubjectMinutes {
  label: string
  minutes: number
}

export const freeStudyLabel = 'مطالعهٔ آزاد'

/** Adds up the days' minutes by the label of their book. The largest comes first. */
export function subjectMinutes(
  log: StudyLog,
  days: readonly string[],
  bookLabel: (bookId: number) => string | null | undefined,
): SubjectMinutes[] {
  const byLabel = new Map<string, number>()
  for (const [bookId, minutes] of days.flatMap(day => [...log.bookMinutesOn(day)])) {
    const label = bookId === null ? freeStudyLabel : (bookLabel(bookId) ?? 'کتاب')
    byLabel.set(label, (byLabel.get(label) ?? 0) + minutes)
  }
  return [...byLabel]
    .map(([label, minutes]) => ({ label, minutes: Math.round(minutes) }))
    .filter(({ minutes }) => minutes > 0)
    .sort((a, b) => b.minutes - a.minutes)
}
