import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { useMyExams } from '@/exams/data/examQueries'
import type { MyExam } from '@/exams/data/examRecords'

const noExams: MyExam[] = []

/** The list is empty while the exams feature is off, which hides everything about exams in the planner. */
export function useFollowedExams() {
  const isOn = useFeatureFlag('exam_prep')
  return useMyExams(isOn).data?.exams ?? noExams
}
