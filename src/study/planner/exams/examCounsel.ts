import { toPersianDigits } from '@/core/format/persian'
import type { ExamSitting, MyExam } from '@/exams/data/examRecords'
import { formatExamDay } from '@/exams/examDay'
import type { StudyTask } from '../../data/records/tasks'

const withDay = (name: string, day: string | null | undefined) => (day ? `${name} (${formatExamDay(day)})` : name)

/** Asks the counsellor for a plan up to the sitting. `exams` are all the followed exams. */
export function examPlanRequest(exam: MyExam, sitting: ExamSitting, exams: readonly MyExam[], replan = false) {
  const name = withDay(`«${sitting.title}»`, sitting.day)
  const others = exams
    .filter(other => other.program.id !== exam.program.id)
    .map(other => withDay(other.program.provider, other.sittings.find(({ id }) => id === other.next_id)?.day))
  const parts = [
    replan
      ? `برنامهٔ ${name} رو از نو بچین؛ کارهای نخوندهٔ این آزمون رو جایگزین کن و با وقت واقعیم روز به روز بچین`
      : `برای ${name} برنامه بچین`,
    exam.target_percent !== null && `؛ هدفم ${toPersianDigits(exam.target_percent)}٪ه`,
    others.length > 0 && `؛ آزمون‌های دیگه‌م (${others.join('، ')}) رو هم با هم در نظر بگیر`,
  ]
  return `${parts.filter(Boolean).join('')}.`
}

export function catchUpRequest({ program }: MyExam, unread: readonly StudyTask[]) {
  const left = unread.length ? `؛ این‌ها مونده: ${unread.map(({ title }) => `«${title}»`).join('، ')}` : ''
  return `از برنامهٔ آزمون ${program.provider} عقبم${left}. برای روزهای باقی‌مونده تا آزمون بعدی از نو برنامه بچین.`
}
