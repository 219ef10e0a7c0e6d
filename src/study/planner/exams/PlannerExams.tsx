import { useEffect } from 'react'
import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { trackEvent } from '@/core/telemetry/telemetry'
import { runWhenIdle } from '@/core/time/idle'
import { useMyExams } from '@/exams/data/examQueries'
import { buildExamReportPrompt } from '@/exams/followedExams'
import { MissingExams } from '@/exams/mine/MissingExams'
import { MyExamsSection } from '@/exams/mine/MyExamsSection'
import { usePlanner } from '../plannerContext'
import { ExamScreen } from './lateExamScreen'

/** The student's exams above the days. */
export function PlannerExams() {
  const isOn = useFeatureFlag('exam_prep')
  const { data: list, isMissing, refetch } = useMyExams(isOn)
  const { counsel, openExam, openExamWizard } = usePlanner()
  useEffect(() => (isOn ? runWhenIdle(() => void ExamScreen.loadAhead()) : undefined), [isOn])
  if (!isOn) return null
  if (isMissing) return <MissingExams onRetry={refetch} />

  function add() {
    trackEvent('exam_picker_open')
    openExamWizard({ kind: 'add' })
  }

  return (
    <div className="pb-3">
      <MyExamsSection
        list={list}
        onOpen={openExam}
        onAdd={add}
        onAnalyse={counsel ? (exam, sitting) => counsel.draft(buildExamReportPrompt(exam, sitting)) : undefined}
      />
    </div>
  )
}
