import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { metricUnitLabel, relativeDayLabel } from '../../data/days/calendar'
import type { StudyTask } from '../../data/records/tasks'
import { type SubjectMinutes, studiedOn, subjectMinutes } from '../data/studyLog'
import type { PlannerData } from '../data/usePlannerData'

export interface DayReport {
  day: string
  /** Only the rounds of this device have a subject. */
  subjects: SubjectMinutes[]
  /** Includes what was studied on other devices, so it may be more than the subjects add up to. */
  minutes: number
  /** The goals of the day's tasks, added up by their unit. */
  counts: { unit: string; done: number; target: number }[]
  done: number
  total: number
}

export function buildDayReport(
  day: string,
  tasks: readonly StudyTask[],
  { log, bookLabel }: Pick<PlannerData, 'log' | 'bookLabel'>,
): DayReport {
  const labelOf = (id: number) =>
    tasks.find(task => task.book_id === id && task.book_label)?.book_label ?? bookLabel(id)
  const counts = new Map<string, DayReport['counts'][number]>()
  for (const metric of tasks.flatMap(task => task.metrics)) {
    const unit = metricUnitLabel(metric)
    const { done = 0, target = 0 } = counts.get(unit) ?? {}
    counts.set(unit, { unit, done: done + metric.done, target: target + metric.target })
  }
  return {
    day,
    subjects: subjectMinutes(log, [day], labelOf),
    minutes: studiedOn(log, day),
    counts: [...counts.values()],
    done: tasks.filter(task => task.is_completed).length,
    total: tasks.length,
  }
}

export function dayReportText(report: DayReport, today: string, name: string) {
  const lines = [
    `گزارش کار ${relativeDayLabel(report.day, today)}${name && `، ${name}`}`,
    `مطالعه: ${formatMinutesLong(report.minutes)}`,
    ...report.subjects.map(({ label, minutes }) => `- ${label}: ${formatMinutesLong(minutes)}`),
    ...report.counts.map(({ unit, done, target }) => `${unit}: ${done} از ${target}`),
    `کارهای برنامه: ${report.done} از ${report.total}`,
    'با ولمور',
  ]
  return toPersianDigits(lines.join('\n'))
}
