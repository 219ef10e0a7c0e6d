import { useMyExams } from '@/exams/data/examQueries'
import { examPaceDelta, nextExamSitting } from '@/exams/followedExams'
import type { FollowedExam } from './counselOffer'

/** Returns the next sitting of the student's first exam. */
export function useFollowedExam(enabled: boolean): FollowedExam | null {
  const exam = useMyExams(enabled).data?.exams[0]
  const sitting = nextExamSitting(exam)
  if (!exam || !sitting) return null
  return {
    title: sitting.title,
    daysLeft: sitting.days_left ?? 0,
    isBehind: exam.pace === 'behind',
    paceDelta: examPaceDelta(exam, sitting),
  }
}
