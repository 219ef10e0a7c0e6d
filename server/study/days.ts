import { dayMs } from '@/core/time/durations'
import { dayNumberKey, startOfTehranDay } from '@/core/time/tehranDays'
import type { StudyDay } from '@/study/data/records/replies'
import { litDaySet, parseDayKey } from '@/study/room/streak/streakDays'
import { computeStreak } from '@/study/room/streak/streakState'
import { tehranDay } from '../core/clock'
import type { Account } from '../core/state'
import { focusRulesOf } from './focusRules'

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

/** What the tutor gives to study with, by the names under which it is charged. Counsel is not part of it. */
const tutorStudy = ['chat', 'chat_deep', 'image_chat', 'quiz', 'podcast']

/** When the student got an answer, a quiz or a podcast from the tutor. */
const tutorStudyTimes = ({ economy }: Account) =>
  Object.values(economy.entries).flatMap(({ rule, at }) => (tutorStudy.includes(rule) ? at : []))

/** Whether the student has just studied with the tutor for the first time today, and the day may be lit by it. */
export const isFirstTutorStudy = (student: Account, now: number) =>
  tutorStudyTimes(student).filter(at => at >= startOfTehranDay(now)).length === 1

/** Days whose flame was lit: by a round that was long enough, by a lesson read to its end, or with the tutor. */
function litDays(student: Account) {
  const { study } = student
  const { min_reward_minutes } = focusRulesOf(student)
  const rounds = Object.values(study.rounds).flatMap(round => {
    const isLongEnough = round.elapsed_seconds >= 60 * min_reward_minutes
    return round.status === 'completed' && isLongEnough ? (round.completed_at ?? []) : []
  })
  return new Set([...rounds, ...Object.values(study.lessons), ...tutorStudyTimes(student)].map(startOfTehranDay))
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

/** Returns the app's own rule of the flame, ice included, as it judges this student on a date. */
function flameRule(days: StudyDay[]) {
  const seconds = new Map(days.map(({ date, focus_seconds }) => [parseDayKey(date)!, focus_seconds]))
  const lit = litDaySet(days)
  return (date: string) => computeStreak(seconds, parseDayKey(date)!, lit)
}

/** Returns the days of the student's current run. */
export const streakOf = (student: Account, now: number) => flameRule(studyDays(student, now))(tehranDay(now)).days

/** Returns every run that the student has had, oldest first, as the dates on which the flame was lit. */
export function studyRuns(student: Account, now: number): string[][] {
  const days = studyDays(student, now)
  const flameOn = flameRule(days)
  const runs: string[][] = []
  let left = days.filter(({ lit, focus_seconds }) => lit || focus_seconds > 0).map(({ date }) => date)
  while (left.length) {
    const first = left.indexOf(dayNumberKey(flameOn(left.at(-1)!).start!))
    runs.unshift(left.slice(first))
    left = left.slice(0, first)
  }
  return runs
}
