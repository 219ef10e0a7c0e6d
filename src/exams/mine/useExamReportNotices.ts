import { useEffect } from 'react'
import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { setNoticeGroup } from '@/notices/notices'
import { useMyExams } from '../data/examQueries'
import { buildExamReportNotices } from './examReports'

/** Schedules the notices that ask how an exam went. `userId` is null while nobody is signed in. */
export function useExamReportNotices(userId: string | null) {
  const hasExams = useFeatureFlag('exam_prep')
  const hasModes = useFeatureFlag('zerivu_modes')
  const isOn = hasExams && hasModes && userId !== null
  const exams = useMyExams(isOn).data?.exams
  useEffect(() => setNoticeGroup('exam-report', exams ? buildExamReportNotices(exams, Date.now()) : []), [exams])
}
