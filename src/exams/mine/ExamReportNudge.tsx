/*
 * Renders a single row that asks about the report card of one sitting, with the program's logo,
 * its provider and a button that passes the tap on to `onAnalyse`. It keeps no state: which report
 * appears, and when it goes away, is up to the component that renders it.
 */
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Button } from '@/ui/controls/Button'
import { formatExamDay } from '../examDay'
import { ProgramLogo } from '../ProgramLogo'
import type { ExamReport } from './examReports'

interface ExamReportNudgeProps extends ExamReport {
  /** How many reports wait, if there is more than this one. */
  queueLabel?: string
  onAnalyse: () => void
}

/**
 * `queueLabel` takes the place of the sitting's day, not a spot beside it. The sitting's title
 * stays reachable through the tooltip and the button's label.
 */
export const ExamReportNudge = ({ exam: { program }, sitting, queueLabel, onAnalyse }: ExamReportNudgeProps) => (
  <div
    role="group"
    aria-label="آزمونت چطور بود؟"
    title={sitting.title}
    className="flex items-center gap-2.5 rounded-vm-lg bg-surf p-2.5 inset-ring inset-ring-line"
  >
    <ProgramLogo program={program} size={34} round quiet />
    <p className="min-w-0 flex-1 truncate text-[12px] text-mut">
      <strong className="font-extrabold text-[13.5px] text-ink">{`کارنامهٔ ${program.provider}`}</strong>
      <span className="ms-2">{queueLabel ?? formatExamDay(sitting.day)}</span>
    </p>
    <Button
      variant="ember"
      size="sm"
      pill
      aria-label={`تحلیل کارنامهٔ ${sitting.title}`}
      icon={<SparkIcon size={14} />}
      onClick={onAnalyse}
    >
      تحلیل
    </Button>
  </div>
)
