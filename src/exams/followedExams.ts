import { daysBetween } from '@/study/data/days/calendar'
import type { ExamSection, ExamSitting, MyExam, MyExamList } from './data/examRecords'

/** Returns the sitting that the server names as next, or else the first one that is still ahead. */
export function nextExamSitting(exam: MyExam | null | undefined): ExamSitting | null {
  const sittings = exam?.sittings ?? []
  return (
    sittings.find(({ id }) => id === exam?.next_id) ?? sittings.find(({ days_left }) => (days_left ?? -1) >= 0) ?? null
  )
}

/** Sorts the exams by their next sittings. Those without an announced day come last. */
export function nearestFirst(exams: readonly MyExam[]): MyExam[] {
  const daysLeft = (exam: MyExam) => nextExamSitting(exam)?.days_left ?? Number.MAX_VALUE
  return exams.toSorted((a, b) => daysLeft(a) - daysLeft(b))
}

export const nearestExam = (exams: readonly MyExam[]): MyExam | undefined => nearestFirst(exams)[0]

/** Today's sitting has nothing left to prepare, so the next later one takes its place. Its pace is not known yet. */
export function skipTodaysSitting(exam: MyExam): MyExam {
  if (nextExamSitting(exam)?.days_left !== 0) return exam
  const [later] = exam.sittings
    .filter(({ days_left }) => days_left !== null && days_left > 0)
    .sort((a, b) => a.days_left! - b.days_left!)
  return later ? { ...exam, next_id: later.id, pace: null, expected_percent: null } : exam
}

/** A sitting whose day has not been announced counts as ahead. */
export const isSittingAhead = ({ days_left }: ExamSitting) => (days_left ?? 0) >= 0

/** The server keeps an exam in the list after its last sitting. One without sittings is yet to be announced. */
export const isExamOver = ({ sittings }: MyExam) => sittings.length > 0 && !sittings.some(isSittingAhead)

/** Returns the exams for which there is still time, so that a plan is of use. */
export const examsToPrepare = (exams: readonly MyExam[]): MyExam[] =>
  nearestFirst(exams.map(skipTodaysSitting)).filter(exam => !isExamOver(exam) && nextExamSitting(exam)?.days_left !== 0)

/** Returns by how many percentage points the student is ahead of the expected share. It is negative when behind. */
export const examPaceDelta = ({ expected_percent }: MyExam, { percent }: ExamSitting) =>
  expected_percent === null ? null : Math.round(percent - expected_percent)

/** Returns 0 from the first day of a sitting to its last one, and a negative number afterwards. */
export const daysUntilSitting = (today: string, day: string, lastDay: string | null) =>
  today < day ? daysBetween(today, day) : Math.min(0, daysBetween(today, lastDay ?? day))

const daysLeftOn = (today: string, { day, day_end, days_left }: ExamSitting) =>
  day && days_left !== null ? Math.min(days_left, daysUntilSitting(today, day, day_end)) : days_left

/**
 * Counts the days down to today, and puts the nearest exam first. The server's count is as old as its last answer, which
 * without a network can be from many days ago. How the student is doing is known only for the sitting that was the next
 * one then.
 */
export function countDownExams(list: MyExamList, today: string): MyExamList {
  const exams = list.exams.map(exam => {
    const sittings = exam.sittings.map(sitting => ({ ...sitting, days_left: daysLeftOn(today, sitting) }))
    const hasPassed = (sittings.find(({ id }) => id === exam.next_id)?.days_left ?? 0) < 0
    return { ...exam, sittings, ...(hasPassed && { next_id: null, pace: null, expected_percent: null }) }
  })
  return { ...list, exams: nearestFirst(exams) }
}

export const isCustomExam = (exam: MyExam) => exam.program.custom

/** Programmes and own exams have separate limits. */
export function examAddRoom(exams: readonly MyExam[], max: number, maxCustom: number) {
  const own = exams.filter(isCustomExam).length
  return { programme: exams.length - own < max, own: own < maxCustom }
}

export function canAddExam(exams: readonly MyExam[], max: number, maxCustom: number) {
  const { programme, own } = examAddRoom(exams, max, maxCustom)
  return programme || own
}

export const buildExamReportPrompt = ({ program }: MyExam, { title }: ExamSitting) =>
  `کارنامهٔ «${title}» ${program.provider} رو می‌خوام تحلیل کنی؛ عکسش رو می‌فرستم.`

/** The app has the section's book, so its reading can be counted. */
export const isTrackable = ({ book_ref, pages }: ExamSection) => Boolean(book_ref) && pages > 0

export const isSectionRead = (section: ExamSection) => isTrackable(section) && section.covered >= section.pages
