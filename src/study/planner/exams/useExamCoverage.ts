import { useInvalidateMyExams } from '@/exams/data/examQueries'
import type { StudyTask } from '../../data/records/tasks'

/** The server needs about this long to receive a finished task and count its pages. */
const coverageDelayMs = 2500

/** Returns a function that fetches the exams' progress after one of their tasks was finished. */
export function useExamCoverage() {
  const invalidateExams = useInvalidateMyExams()
  return ({ exam_section_id, exam_links }: StudyTask) => {
    if (exam_section_id || exam_links?.length) setTimeout(invalidateExams, coverageDelayMs)
  }
}
