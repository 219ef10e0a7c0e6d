import type { ExamProgram, ExamSection, MyExam } from '@/exams/data/examRecords'
import { defaultExamColor } from '@/exams/examLabels'
import { isSittingAhead } from '@/exams/followedExams'
import { isHexColor } from '@/ui/theme/colors'
import { addDays } from '../../data/days/calendar'
import type { StudyTask } from '../../data/records/tasks'

/** What the planner shows of one sitting of an exam. */
export interface ExamTag {
  programId: string
  provider: string
  color: string
  logo: string | null
  /** Null unless it is the student's own exam. */
  kind: string | null
  /** The sitting's title. */
  sitting: string
  /** Null for a sitting that is past or has no day yet. */
  daysLeft: number | null
}

export interface ExamTags {
  /** The exam whose plan made the task. */
  mainTagOf: (task: StudyTask) => ExamTag | undefined
  /** Every exam that the task counts for, each once. */
  tagsOfTask: (task: StudyTask) => ExamTag[]
  /** The exams that have a sitting on the day. */
  tagsOfDay: (day: string) => ExamTag[]
  /** The last day on which the task is still of use for each coming exam that it names. */
  deadlineOf: (task: StudyTask) => string | null
}

export const programLook = ({ id, provider, color, logo, custom, kind }: ExamProgram) => ({
  programId: id,
  provider,
  color: color && isHexColor(color) ? color : defaultExamColor,
  logo,
  kind: custom ? kind : null,
})

const onePerProgram = (tags: ExamTag[]) =>
  tags.filter((tag, index) => tags.findIndex(({ programId }) => programId === tag.programId) === index)

function coversPages(section: ExamSection, { book_id, page_from, page_to }: StudyTask) {
  if (book_id === null || page_from === null || section.book_id !== book_id) return false
  return section.ranges.some(({ from, to }) => from <= (page_to ?? page_from) && to >= page_from)
}

export function createExamTags(exams: readonly MyExam[], today: string): ExamTags {
  const sittings = exams.flatMap(({ program, sittings }) =>
    sittings.map(sitting => {
      const daysLeft = sitting.days_left !== null && sitting.days_left >= 0 ? sitting.days_left : null
      return { sitting, tag: { ...programLook(program), sitting: sitting.title, daysLeft } }
    }),
  )
  const bySection = new Map(
    sittings.flatMap(({ sitting, tag }) => sitting.sections.map(({ id }) => [id, tag] as const)),
  )
  const ahead = sittings.filter(({ sitting }) => isSittingAhead(sitting))
  const mainTagOf = (task: StudyTask) => (task.exam_section_id ? bySection.get(task.exam_section_id) : undefined)
  const namedTags = ({ exam_section_id, exam_links }: StudyTask) =>
    [exam_section_id, ...(exam_links ?? [])].flatMap(id => (id && bySection.get(id)) || [])

  return {
    mainTagOf,
    tagsOfTask(task) {
      const sharingPages = ahead.filter(({ sitting }) => sitting.sections.some(section => coversPages(section, task)))
      return onePerProgram([...namedTags(task), ...sharingPages.map(({ tag }) => tag)])
    },
    tagsOfDay(day) {
      const held = sittings.filter(({ sitting: { day: first, day_end: last } }) => {
        return first === day || (first !== null && last !== null && first < day && day <= last)
      })
      return onePerProgram(held.map(({ tag }) => tag))
    },
    deadlineOf(task) {
      const daysLeft = namedTags(task).flatMap(tag => tag.daysLeft || [])
      return daysLeft.length > 0 ? addDays(today, Math.min(...daysLeft) - 1) : null
    },
  }
}
