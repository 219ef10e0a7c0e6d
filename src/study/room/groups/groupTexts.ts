/*
 * Turns a group's numbers into the share for a progress bar and into Persian lines about the
 * week's goal and the daily streak. The functions are pure: `now` is handed in, and each takes
 * just the fields that it reads.
 */
import { toPersianDigits } from '@/core/format/persian'
import type { StudyGroup } from '../data/groups'
import { studyDurationText } from '../data/roomPeople'
import { roughTimeLeftText } from '../league/leagueProgress'

type Goal = Pick<StudyGroup['goal'], 'hours' | 'week_seconds' | 'reached' | 'paid_me' | 'ends_at'>
type Streak = Pick<StudyGroup['streak'], 'today' | 'today_done' | 'today_needed' | 'min_seconds'>

/** How much of the week's goal is done, from 0 to 1. */
export function groupGoalShare({ reached, hours, week_seconds }: Pick<Goal, 'reached' | 'hours' | 'week_seconds'>) {
  if (reached) return 1
  // A goal of 0 hours would divide by zero, so it counts as nothing done.
  return hours > 0 ? Math.min(1, week_seconds / (3600 * hours)) : 0
}

export function groupGoalLine({ reached, paid_me, hours, week_seconds, ends_at }: Goal, now: number) {
  if (reached) {
    return paid_me > 0 ? `رسیدید! ${toPersianDigits(paid_me)} آفرین مال تو شد` : 'رسیدید! هدف این هفته کامل شد'
  }
  // Only full minutes count as done. With 10 hours and 9059 seconds, 150 minutes are taken off and
  // 27000 seconds are left, which is 7.5 hours.
  const left = studyDurationText(Math.max(0, 3600 * hours - 60 * Math.floor(week_seconds / 60)))
  return `${left} مونده • ${roughTimeLeftText(ends_at, now)} تا آخر هفته`
}

export function groupStreakLine({ today, today_done, today_needed, min_seconds }: Streak) {
  if (today) return 'امروز هم حساب شد'
  const minutes = toPersianDigits(Math.round(min_seconds / 60))
  if (today_needed <= 1) return `امروز ${minutes} دقیقه بخون تا حساب شه`
  const missing = toPersianDigits(Math.max(0, today_needed - today_done))
  return `${missing} نفر دیگه باید امروز ${minutes} دقیقه بخونن`
}
