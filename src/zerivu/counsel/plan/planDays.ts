import { toPersianDigits } from '@/core/format/persian'
import { daysBetween } from '@/study/data/days/calendar'
import type { OpenTaskBrief } from '@/study/planner/data/planTasks'
import { formatClockMinutes, minutesOfDay, parseClockMinutes } from '@/study/planner/plannerTime'
import type { CounselPlan, CounselPlanItem } from '../counselPlan'

/** A task of the planner that stays beside the plan. */
export interface KeptTask {
  id: string
  title: string
  start: string | null
  minutes: number
}
export type KeptTasks = ReadonlyMap<string, readonly KeptTask[]>

export const keptTaskOf = ({ id, title, start_time, estimated_pomodoros }: OpenTaskBrief): KeptTask => ({
  id,
  title,
  start: start_time,
  minutes: 25 * Math.max(1, estimated_pomodoros),
})

export type PlanRow =
  { kind: 'new'; key: string; item: CounselPlanItem } | { kind: 'kept'; key: string; item: KeptTask }

/** Returns a day's rows: those with a start time in their order, then the others. */
export function rowsOfDay(items: readonly CounselPlanItem[], kept: readonly KeptTask[]): PlanRow[] {
  const rows: PlanRow[] = [
    ...kept.map(item => ({ kind: 'kept' as const, key: item.id, item })),
    ...items.map((item, place) => ({ kind: 'new' as const, key: `new ${place}`, item })),
  ]
  // Clock times compare as text. "~" comes after all of them.
  const orderOf = ({ item }: PlanRow) => item.start ?? '~'
  return rows.sort((a, b) => (orderOf(a) === orderOf(b) ? 0 : orderOf(a) < orderOf(b) ? -1 : 1))
}

export const minutesOf = (rows: readonly { minutes: number }[]) => rows.reduce((sum, { minutes }) => sum + minutes, 0)

export function endOfRow(start: string, minutes: number) {
  return formatClockMinutes(Math.min(minutesOfDay - 1, (parseClockMinutes(start) ?? 0) + Math.max(0, minutes)))
}

type PlanDay = CounselPlan['days'][number]

interface PlanWeek {
  label: string
  days: PlanDay[]
}

const weekNames = ['اول', 'دوم', 'سوم']

/** Groups the days by weeks that begin with the plan's first day. Weeks without a day are left out. */
export function weeksOfPlan(days: readonly PlanDay[]): PlanWeek[] {
  const first = days[0]
  if (!first) return []
  const weeks = new Map<number, PlanDay[]>()
  for (const day of days) {
    const week = Math.max(0, Math.floor(daysBetween(first.date, day.date) / 7)) || 0
    weeks.set(week, [...(weeks.get(week) ?? []), day])
  }
  return [...weeks]
    .sort(([a], [b]) => a - b)
    .map(([, weekDays], place) => ({
      label: `هفتهٔ ${weekNames[place] ?? toPersianDigits(place + 1)}`,
      days: weekDays,
    }))
}
