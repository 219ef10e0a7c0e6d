import type { StudyDay } from '@/study/data/records/replies'
import { dayMs, startOfTehranDay, tehranDay } from '../core/clock'
import type { Account } from '../core/state'
import { focusRules } from './focusRules'

/** Seconds by the midnight that began their day; a round counts as unbroken up to its end. */
function secondsByDay({ study }: Account) {
  const days = new Map<number, number>()
  for (const { status, completed_at, elapsed_seconds } of Object.values(study.rounds)) {
    if (status !== 'completed' || completed_at === null) continue
    let end = completed_at
    for (let leftSeconds = elapsed_seconds; leftSeconds > 0; ) {
      const midnight = startOfTehranDay(end - 1)
      const partSeconds = Math.min(leftSeconds, Math.ceil((end - midnight) / 1000))
      days.set(midnight, (days.get(midnight) ?? 0) + partSeconds)
      leftSeconds -= partSeconds
      end = midnight
    }
  }
  return days
}

/** Days whose flame was lit: by a round that was long enough, or by a lesson read to its end. */
function litDays({ study }: Account) {
  const rounds = Object.values(study.rounds).flatMap(round => {
    const isLongEnough = round.elapsed_seconds >= 60 * focusRules.min_reward_minutes
    return round.status === 'completed' && isLongEnough ? (round.completed_at ?? []) : []
  })
  return new Set([...rounds, ...Object.values(study.lessons)].map(startOfTehranDay))
}

/** Every day from the student's first to today, oldest first. */
export function studyDays(student: Account, now: number): StudyDay[] {
  const seconds = secondsByDay(student)
  const lit = litDays(student)
  const today = startOfTehranDay(now)
  const first = Math.min(today, startOfTehranDay(student.created_at), ...seconds.keys(), ...lit)
  return Array.from({ length: (today - first) / dayMs + 1 }, (_, index) => {
    const midnight = first + index * dayMs
    return { date: tehranDay(midnight), focus_seconds: seconds.get(midnight) ?? 0, lit: lit.has(midnight) }
  })
}
