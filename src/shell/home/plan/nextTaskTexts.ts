/*
 * Turns a task into the short texts of the next-task row: when it is due, and which book and pages
 * it covers.
 */
import { joinParts, spanText } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { formatExamDay } from '@/exams/examDay'
import { addDays } from '@/study/data/days/calendar'
import type { StudyTask } from '@/study/data/records/tasks'
import type { NextTask } from '@/study/planner/nextTask'
import { formatClockMinutes, parseClockMinutes } from '@/study/planner/plannerTime'

/**
 * The order of the checks matters: a late task shows neither date nor time, and an undated one
 * shows no start time. With today at 2027-02-05, a task for 2027-02-06 at 9:30 gives فردا، ساعت
 * ۰۹:۳۰.
 */
export function whenText({ task, day, late }: NextTask, today: string) {
  if (late) return 'عقب‌افتاده'
  if (day === null) return 'هر وقت'
  const dayText = day === today ? 'امروز' : day === addDays(today, 1) ? 'فردا' : formatExamDay(day)
  const start = parseClockMinutes(task.start_time ?? '')
  return start === null ? dayText : `${dayText}، ساعت ${toPersianDigits(formatClockMinutes(start))}`
}

/** Returns the task's book or topic, followed by its page range. */
export function detailText({ book_label, topic_label, page_from: from, page_to: to }: StudyTask) {
  // Both ends must be set, so page_from 3 without page_to gives no pages, and joinParts leaves
  // that part out.
  const pages = from && to && toPersianDigits(`ص ${spanText(from, to)}`)
  return joinParts([book_label || topic_label, pages])
}
