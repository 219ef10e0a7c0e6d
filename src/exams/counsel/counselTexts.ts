import { toPersianDigits } from '@/core/format/persian'
import type { MyExam } from '../data/examRecords'
import { formatExamDay } from '../examDay'
import { nextExamSitting } from '../followedExams'

/** Asks the tutor for a plan up to the exam's next sitting. */
export function planForExam(exam: MyExam) {
  const sitting = nextExamSitting(exam)
  const day = formatExamDay(sitting?.day)
  const target = exam.target_percent === null ? '' : `؛ هدفم ${toPersianDigits(exam.target_percent)}٪ه`
  const name = `«${(sitting ?? exam.program).title}» ${exam.program.provider}`
  return `برای ${name}${day && ` (${day})`} برنامه بچین${target}.`
}

export function planForAllExams(exams: readonly MyExam[]) {
  const labels = exams.map(exam =>
    [exam.program.provider, formatExamDay(nextExamSitting(exam)?.day)].filter(Boolean).join(' '),
  )
  return `برای همهٔ آزمون‌هام (${labels.join('، ')}) با هم برنامه بچین؛ نزدیک‌تر اول.`
}
