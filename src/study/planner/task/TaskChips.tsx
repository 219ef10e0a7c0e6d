/*
 * Draws the small labels of a task, and the button that shows how far one of its metrics has come.
 * A card's line puts the start time first, then the exams, the overdue label and the routine
 * label, each on its own condition. The overdue label reads the current day itself, while
 * everything else comes in as props. The metric button keeps no count: it draws the numbers it is
 * given and passes the tap to its caller.
 */
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Badge } from '@/ui/surfaces/Badge'
import { metricUnitLabel } from '../../data/days/calendar'
import { useTodayKey } from '../../data/days/today'
import type { StudyTask, TaskMetric } from '../../data/records/tasks'
import type { ExamTag } from '../exams/examTags'
import { countText, overdueText } from './taskTexts'

export const TimeChip = ({ time }: { time: string }) => (
  <Badge icon={<Icon name="clock" size={11} strokeWidth={2.4} />} className="bg-ink/7 text-ink">
    <span dir="ltr">{toPersianDigits(time)}</span>
  </Badge>
)

interface TaskChipsProps {
  task: StudyTask
  overdue: boolean
  hideTime: boolean
  exams: ExamTag[]
  /** The card stands inside the group of its first exam, so only the further ones are named. */
  examQuiet: boolean
}

/** The line of small labels above a task's title. It takes no space when there are none. */
export function TaskChips({ task, overdue, hideTime, exams, examQuiet }: TaskChipsProps) {
  // In the quiet form a task with a single exam gets no exam label at all, as nothing is left
  // after the first. A non-empty `named` also proves that `exams[0]` exists, which the label's
  // background relies on.
  const named = examQuiet ? exams.slice(1) : exams
  const providers = named.map(({ provider }) => provider).join(' و ')
  // `empty:hidden` works only while the wrapper has no child element, so a permanent element
  // inside it would bring the margin back on cards without labels.
  return (
    <span className="mb-1 flex flex-wrap items-center gap-1 empty:hidden">
      {task.start_time && !hideTime && <TimeChip time={task.start_time} />}
      {named.length > 0 && (
        <span
          className="flex min-w-0 items-center gap-1 rounded-full px-2 py-0.5 font-extrabold text-[10.5px] text-ink"
          style={{ background: `${exams[0]!.color}26` }}
        >
          {named.map(({ programId, color }) => (
            <span key={programId} className="size-1.5 shrink-0 rounded-full" style={{ background: color }} />
          ))}
          <span className="truncate">{examQuiet ? `برای ${providers} هم` : `بودجهٔ ${providers}`}</span>
        </span>
      )}
      {overdue && <OverdueChip task={task} />}
      {task.routine_id && (
        <Badge tone="violet" icon={<Icon name="repeat" size={11} strokeWidth={2.4} />}>
          روتین
        </Badge>
      )}
    </span>
  )
}

/**
 * A component of its own, so that the hook for the current day runs just for cards that show this
 * label. A hook can't be called conditionally inside `TaskChips`.
 */
function OverdueChip({ task }: { task: StudyTask }) {
  const today = useTodayKey()
  return (
    <Badge tone="ember" icon={<Icon name="clock" size={11} strokeWidth={2.4} />}>
      {overdueText(task, today)}
    </Badge>
  )
}

/**
 * The coloured fill is a layer behind the text, scaled from the right edge. With 3 of 4 done it is
 * scaled to 0.75, and with 5 of 4 it stays at 1 and doesn't outgrow the button. A target of 0 is
 * divided as 1, which avoids a division by zero. `isolate` keeps the negative z-index inside the
 * button.
 */
export function MetricChip({ metric, onClick }: { metric: TaskMetric; onClick: () => void }) {
  const { done, target } = metric
  const unit = metricUnitLabel(metric)
  // Going past the target counts as reached too, so the check mark and the brand colour stay.
  const isReached = done >= target
  return (
    <button
      type="button"
      aria-label={`${unit}: ${toPersianDigits(`${done} از ${target}`)}، ثبت`}
      onClick={onClick}
      className="press-96 relative isolate flex h-8 items-center gap-1 overflow-hidden rounded-full bg-ink/5 px-3 font-bold text-[11.5px] text-ink"
    >
      <span
        className={mergeClassNames(
          'absolute inset-0 -z-1 origin-right transition-transform duration-500 ease-out',
          isReached ? 'bg-brand/25' : 'bg-ember/22',
        )}
        style={{ transform: `scaleX(${Math.min(1, done / Math.max(1, target))})` }}
      />
      {isReached && <Icon name="check" size={13} strokeWidth={3} className="text-brand-text" />}
      <span className="label-middle">{countText(done, target, unit)}</span>
    </button>
  )
}
