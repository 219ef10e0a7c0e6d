/*
 * Shows the student's followed exams as a carousel and, below it, at most one prompt to have a
 * report card analysed. The ids of answered reports live in local state that starts from storage,
 * and the waiting reports are worked out from them on each render. Tapping the prompt records the
 * answer first and then hands exam and sitting to the parent, so the next waiting report moves up
 * by itself.
 */
import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import type { ExamSitting, MyExam, MyExamList } from '../data/examRecords'
import { canAddExam, nearestFirst, skipTodaysSitting } from '../followedExams'
import { ExamCarousel } from './ExamCarousel'
import { ExamCarouselCard } from './ExamCarouselCard'
import { ExamReportNudge } from './ExamReportNudge'
import { answerExamReport, type ExamReport, readExamReportAnswers, waitingExamReports } from './examReports'

interface MyExamsSectionProps {
  /** Undefined while it is loading. */
  list: MyExamList | undefined
  onOpen: (programId: string) => void
  onAdd: () => void
  /** Takes a report card to the tutor. Absent while the tutor's counsel is not available. */
  onAnalyse?: (exam: MyExam, sitting: ExamSitting) => void
}

/** The student's exams at the top of the planner. */
export function MyExamsSection({ list, onOpen, onAdd, onAnalyse }: MyExamsSectionProps) {
  // The function itself is passed, so storage is read on mount and not on each render.
  const [answered, setAnswered] = useState(readExamReportAnswers)
  // Covers loading and an empty list at once: `list && null` gives the card undefined while the
  // list loads and null once it is known to hold no exams.
  if (!list?.exams.length) return <ExamCarouselCard exam={list && null} onOpen={onOpen} onPick={onAdd} />

  const { exams, max, maxCustom } = list
  // Without `onAnalyse` the prompt would lead nowhere, so no report counts as waiting.
  const reports = onAnalyse ? waitingExamReports(exams, answered) : []
  const [report] = reports

  function analyse({ exam, sitting }: ExamReport) {
    trackEvent('exam_report_open')
    // The returned ids must go into state as well as storage, or the prompt would stay. With two
    // waiting, the second one now shows, without its queue label.
    setAnswered(answerExamReport(answered, sitting.id))
    onAnalyse?.(exam, sitting)
  }

  return (
    <section aria-labelledby="my-exams" className="flex flex-col gap-2.5">
      <header className="flex min-h-9 items-center gap-2">
        <h2 id="my-exams" className="font-black text-[16px] text-ink">
          آزمون‌هام
        </h2>
        <span className="grid h-5 min-w-5 place-items-center rounded-full bg-ink/8 px-1.5 font-extrabold text-[11px] text-mut">
          {toPersianDigits(exams.length)}
        </span>
        {canAddExam(exams, max, maxCustom) && (
          <Button
            variant="ghost"
            size="sm"
            className="ms-auto -me-2 px-2 text-[12.5px] text-brand-text"
            icon={<Icon name="plus" size={14} strokeWidth={2.6} />}
            onClick={onAdd}
          >
            افزودن آزمون
          </Button>
        )}
      </header>
      <ExamCarousel
        exams={onAnalyse ? nearestFirst(exams.map(skipTodaysSitting)) : exams}
        onOpen={onOpen}
        onPick={onAdd}
      />
      {report && (
        <ExamReportNudge
          {...report}
          queueLabel={reports.length > 1 ? `${toPersianDigits(reports.length)} کارنامه` : undefined}
          onAnalyse={() => analyse(report)}
        />
      )}
    </section>
  )
}
