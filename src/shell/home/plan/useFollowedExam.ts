import { useMyExams } from '@/exams/data/examQueries'
import { examPaceDelta, nearestExam, nextExamSitting } from '@/exams/followedExams'
import type { FollowedExam } from './counselOffer'

/** Returns the next sitting of the student's nearest exam. */
export function useFollowedExam(enabled: boolean): FollowedExam | null {
  const exam = nearestExam(useMyExams(enabled).data?.exams ?? [])
  const sitting = nextExamSitting(exam)
  if (!exam || !sitting) return null
  return {
    title: sitting.title,
    daysLeft: sitting.days_left ?? 0,
    isBehind: exam.pace === 'behind',
    paceDelta: examPaceDelta(exam, sitting),
  }
}
