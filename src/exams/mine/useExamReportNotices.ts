import { useEffect } from 'react'
import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { setNoticeGroup } from '@/notices/notices'
import { useSplashDone } from '@/ui/env/splashDone'
import { useMyExams } from '../data/examQueries'
import { buildExamReportNotices } from './examReports'

/** Schedules the notices that ask how an exam went. `userId` is null while nobody is signed in. */
export function useExamReportNotices(userId: string | null) {
  const hasExams = useFeatureFlag('exam_prep')
  const hasModes = useFeatureFlag('zerivu_modes')
  // These notices aren't urgent, so their request must not slow down those that the splash waits for.
  const isStarted = useSplashDone()
  const isOn = hasExams && hasModes && userId !== null && isStarted
  const exams = useMyExams(isOn).data?.exams
  useEffect(() => setNoticeGroup('exam-report', exams ? buildExamReportNotices(exams, Date.now()) : []), [exams])
}
