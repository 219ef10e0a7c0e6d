import { useMyExams } from '@/exams/data/examQueries'
import { examPaceDelta, examsToPrepare, nextExamSitting } from '@/exams/followedExams'
import type { FollowedExam } from './counselOffer'

/** Returns the next sitting of the nearest exam for which there is still time. */
export function useFollowedExam(enabled: boolean): FollowedExam | null {
  const [exam] = examsToPrepare(useMyExams(enabled).data?.exams ?? [])
  const sitting = nextExamSitting(exam)
  if (!exam || !sitting) return null
  return {
    title: sitting.title,
    daysLeft: sitting.days_left ?? 0,
    isBehind: exam.pace === 'behind',
    paceDelta: examPaceDelta(exam, sitting),
  }
}
