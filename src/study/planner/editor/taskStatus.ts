import { toPersianDigits } from '@/core/format/persian'
import { daysBetween, relativeDayLabel, tehranDayKey } from '../../data/days/calendar'
import type { StudyTask } from '../../data/records/tasks'
import type { TaskStatus } from '../plannerChoices'
import { formatClockMinutes, tehranMinutesNow } from '../plannerTime'
import { roundsDoneText } from '../task/taskTexts'

function doneTimeLine(completedAt: string | null, today: string) {
  const instant = Date.parse(completedAt ?? '')
  if (Number.isNaN(instant)) return 'تیک خورده'
  const time = toPersianDigits(formatClockMinutes(tehranMinutesNow(instant)))
  return `${relativeDayLabel(tehranDayKey(instant), today)}، ساعت ${time}`
}

export function taskStatusOf(task: StudyTask, today: string): { status: TaskStatus; title: string; line: string } {
  if (task.is_skipped) {
    return { status: 'archived', title: 'بایگانی شده', line: 'تو هیچ روزی نیست؛ پایین «برگردون» رو بزن' }
  }
  if (task.is_completed) return { status: 'done', title: 'انجام شد', line: doneTimeLine(task.completed_at, today) }

  const day = task.due_date ? relativeDayLabel(task.due_date, today) : 'هر وقت'
  const rounds = `${toPersianDigits(task.estimated_pomodoros)} دور`
  const daysLate = task.due_date ? daysBetween(task.due_date, today) : 0
  if (daysLate > 0) {
    const title = daysLate === 1 ? 'عقب‌افتاده، از دیروز' : `عقب‌افتاده، ${toPersianDigits(daysLate)} روزه`
    return { status: 'late', title, line: `برای ${day} بود، ${rounds}` }
  }
  if (task.completed_pomodoros > 0) {
    return { status: 'started', title: 'در حال انجام', line: `${roundsDoneText(task)}، ${day}` }
  }
  return { status: 'todo', title: 'هنوز شروع نشده', line: `${day}، ${rounds}` }
}
