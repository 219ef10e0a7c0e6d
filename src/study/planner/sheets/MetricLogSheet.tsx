import { useState } from 'react'
import { clamp } from '@/core/clamp'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Button } from '@/ui/controls/Button'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { ProgressBar } from '@/ui/indicators/ProgressBar'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { useOpeningKey } from '@/ui/sheet/useOpeningKey'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { metricUnitLabel } from '../../data/days/calendar'
import type { StudyTask, TaskMetric } from '../../data/records/tasks'
import { leaveTask } from '../../data/store/studyActions'
import { editTask } from '../data/taskEdits'
import { useExamCoverage } from '../exams/useExamCoverage'
import { maxMetricCount, taskDoneFeedback } from '../plannerChoices'
import { countText } from '../task/taskTexts'
import { SheetFooter, SwitchRow } from './sheetParts'

interface MetricLogSheetProps {
  /** The sheet is open while there is a task. */
  task: StudyTask | null
  /** The student enters what was done in one round, not the total. */
  afterRound?: boolean
  /** It was the task's last round, so the student can also say that the task is done. */
  lastRound?: boolean
  onClose: () => void
}

function sheetTitle(first: TaskMetric | undefined, afterRound: boolean) {
  if (!afterRound || !first) return 'ثبت پیشرفت'
  const unit = metricUnitLabel(first)
  return first.kind === 'pages' ? `چند تا ${unit} خوندی؟` : `چند تا ${unit} زدی؟`
}

export function MetricLogSheet({ task, afterRound = false, lastRound = false, onClose }: MetricLogSheetProps) {
  const shown = useLastShown(task)
  const opening = useOpeningKey(task !== null)
  const title = sheetTitle(shown?.metrics[0], afterRound)
  return (
    <StudyDrawer open={task !== null} onOpenChange={next => !next && onClose()} title={title} layer={150}>
      <SheetHeader title={title} subtitle={shown?.title} onClose={onClose} />
      {/* The key leaves out the record itself, because a sync replaces it while the student is counting. */}
      {shown && (
        <MetricForm
          key={`${opening} ${shown.id}`}
          task={shown}
          afterRound={afterRound}
          lastRound={lastRound}
          onClose={onClose}
        />
      )}
    </StudyDrawer>
  )
}

function MetricForm({ task, afterRound, lastRound, onClose }: Required<MetricLogSheetProps> & { task: StudyTask }) {
  /** The values that the student has changed, by the metric's position. */
  const [entered, setEntered] = useState<Record<number, number>>({})
  const [isDone, setDone] = useState(false)
  const countForExams = useExamCoverage()
  // The saved task would show the round's amount twice, so the sheet closes with the one that it saved from.
  const [savingFrom, setSavingFrom] = useState<StudyTask | null>(null)

  function totalOf({ done }: TaskMetric, index: number) {
    return Math.min(maxMetricCount, afterRound ? done + (entered[index] ?? 0) : (entered[index] ?? done))
  }

  function save() {
    trackEvent('plan_metric_log')
    setSavingFrom(task)
    editTask(task, stored => ({
      metrics: stored.metrics?.map((metric, index) => ({ ...metric, done: totalOf(metric, index) })),
      ...(isDone && { isCompleted: true }),
    })).then(onClose, () => setSavingFrom(null))
    if (!isDone) return
    void leaveTask(task.id)
    taskDoneFeedback(true)
    countForExams(task)
  }

  return (
    <>
      <ScrollColumn>
        {(savingFrom ?? task).metrics.map((metric, index) => (
          <MetricCard
            key={index}
            metric={metric}
            afterRound={afterRound}
            value={entered[index] ?? (afterRound ? 0 : metric.done)}
            total={totalOf(metric, index)}
            onChange={value => setEntered({ ...entered, [index]: clamp(value, 0, maxMetricCount) })}
          />
        ))}
        {lastRound && (
          <SwitchRow title="این کار تموم شد" hint="همهٔ دورهاش رو رفتی." checked={isDone} onChange={setDone} />
        )}
      </ScrollColumn>
      <SheetFooter>
        {afterRound && (
          <Button size="lg" variant="ghost" onClick={onClose}>
            بعداً
          </Button>
        )}
        <Button size="lg" className="flex-1" disabled={savingFrom !== null} onClick={save}>
          ثبت
        </Button>
      </SheetFooter>
    </>
  )
}

interface MetricCardProps {
  metric: TaskMetric
  afterRound: boolean
  value: number
  total: number
  onChange: (value: number) => void
}

function MetricCard({ metric, afterRound, value, total, onChange }: MetricCardProps) {
  const { target } = metric
  const unit = metricUnitLabel(metric)
  const progress = total >= target ? `هدف ${toPersianDigits(target)} ${unit} کامل شد` : countText(total, target, unit)
  return (
    <section aria-label={unit} className="flex flex-col gap-3.5 rounded-vm-xl bg-ink/4 p-4">
      <div className="flex items-center justify-center gap-4">
        <IconButton label="کمتر" size={52} round disabled={value <= 0} onClick={() => onChange(value - 1)}>
          <Icon name="minus" size={22} strokeWidth={2.6} />
        </IconButton>
        <output className="min-w-32 text-center text-[12px] text-mut">
          <strong className="block font-black text-[40px] text-ink leading-tight">{toPersianDigits(value)}</strong>
          {afterRound ? `${unit} این دور` : unit}
        </output>
        <IconButton
          label="بیشتر"
          size={52}
          round
          tone="plain"
          className="bg-grad-brand text-on-brand"
          onClick={() => onChange(value + 1)}
        >
          <Icon name="plus" size={22} strokeWidth={2.6} />
        </IconButton>
      </div>
      <div dir="ltr" className="flex justify-center gap-2">
        {[5, 10, 20].map(step => (
          <Button key={step} size="sm" variant="secondary" pill className="w-16" onClick={() => onChange(value + step)}>
            {`+${toPersianDigits(step)}`}
          </Button>
        ))}
      </div>
      <div className="flex flex-col gap-1.5">
        <ProgressBar value={total / Math.max(1, target)} label={unit} />
        <p className="text-center font-bold text-[12px] text-mut">{progress}</p>
      </div>
    </section>
  )
}
