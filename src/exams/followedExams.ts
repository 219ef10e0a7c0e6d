import type { ExamSitting, MyExam } from './data/examRecords'

/** Returns the sitting that the server names as next, or else the first one that is still ahead. */
export function nextExamSitting(exam: MyExam | null | undefined): ExamSitting | null {
  const sittings = exam?.sittings ?? []
  return (
    sittings.find(({ id }) => id === exam?.next_id) ?? sittings.find(({ days_left }) => (days_left ?? -1) >= 0) ?? null
  )
}

/** A sitting whose day has not been announced counts as ahead. */
export const isSittingAhead = ({ days_left }: ExamSitting) => (days_left ?? 0) >= 0

/** Returns by how many percentage points the student is ahead of the expected share. It is negative when behind. */
export const examPaceDelta = ({ expected_percent }: MyExam, { percent }: ExamSitting) =>
  expected_percent === null ? null : Math.round(percent - expected_percent)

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
