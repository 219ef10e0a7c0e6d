import { toPersianDigits } from '@/core/format/persian'
import { daysBetween } from '../../data/days/calendar'
import type { StudyTask } from '../../data/records/tasks'

const longestHead = 28

/** Splits a title such as "subject: what to do" at its first colon or comma. Returns null if it is better shown whole. */
export function splitTaskTitle(title: string) {
  const at = title.search(/[:：،]/)
  const rest = title.slice(at + 1).trim()
  if (at < 1 || at > longestHead || !rest) return null
  // The colon of a clock time or of a ratio belongs to its number.
  if (/^[\d۰-۹]:[\d۰-۹]/.test(title.slice(at - 1))) return null
  return { head: title.slice(0, at).trim(), rest }
}

export function overdueText({ due_date }: StudyTask, today: string) {
  if (!due_date) return 'عقب‌افتاده'
  const days = daysBetween(due_date, today)
  return days <= 1 ? 'از دیروز مونده' : `${toPersianDigits(days)} روزه مونده`
}

export const roundsDoneText = ({ completed_pomodoros: done, estimated_pomodoros: total }: StudyTask) =>
  toPersianDigits(`${Math.min(done, total)} از ${total} دور`)

export const roundsLengthText = (rounds: number, roundMinutes: number) =>
  toPersianDigits(`${rounds} دور، ${rounds * roundMinutes} دقیقه`)

export const countText = (done: number, target: number, unit: string) =>
  `${toPersianDigits(done)} از ${toPersianDigits(target)} ${unit}`
