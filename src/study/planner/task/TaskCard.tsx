import { memo } from 'react'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { StudyTask } from '../../data/records/tasks'
import { shownTimer, useStudyStore } from '../../data/store/studyStore'
import { usePlanner } from '../plannerContext'
import { subjectTintStyle, useSubjectColor } from '../subjectColors'
import { LateActions } from './LateActions'
import css from './TaskCard.module.css'
import { TaskCheck } from './TaskCheck'
import { MetricChip, TaskChips } from './TaskChips'
import { TaskProgressLine } from './TaskProgressLine'
import { TaskTitle } from './TaskTitle'
import { useTaskTick } from './useTaskTick'

export interface TaskCardProps {
  task: StudyTask
  overdue?: boolean
  /** It was moved or archived, and only keeps its place. */
  gone?: boolean
  /** The timeline shows the time itself. */
  hideTime?: boolean
  /** The card stands inside its exam's group. */
  examQuiet?: boolean
  /** Offers to give a task without a start time one. */
  offerTime?: boolean
}

export const TaskCard = memo(function TaskCard(props: TaskCardProps) {
  const { task, overdue = false, gone = false, hideTime = false, examQuiet = false, offerTime = false } = props
  const { examTags, play, openEditor, openMetrics, openTime } = usePlanner()
  // The status is null unless the timer is set to focus on this task, so the timer's changes render only that card.
  const timerStatus = useStudyStore(state => {
    const { taskId, phase, status } = shownTimer(state)
    return taskId === task.id && phase === 'focus' ? status : null
  })
  const { subject, color } = useSubjectColor(task.title, task.book_label)
  const { isDone, isCelebrating, tick } = useTaskTick(task)

  const isSettled = isDone || gone
  const isCurrent = timerStatus !== null
  const isLate = overdue && !isDone
  const exams = examTags.tagsOfTask(task)
  const stripe = exams[0]?.color ?? (isLate ? 'var(--vm-ember)' : undefined)
  return (
    <article
      aria-label={task.title}
      className={mergeClassNames(
        'relative rounded-vm-lg bg-surf px-1 py-2 inset-ring inset-ring-line transition-opacity duration-300',
        isLate && 'bg-linear-to-l from-ember/12 to-transparent inset-ring-ember/35',
        isCurrent && 'bg-linear-to-l from-brand/14 to-transparent inset-ring-brand-mark/55',
        (task.is_completed || gone) && 'opacity-55',
      )}
      style={subject && !isLate && !isCurrent ? subjectTintStyle(color) : undefined}
    >
      {stripe && <span className="absolute inset-y-3 start-0 w-0.75 rounded-e-full" style={{ background: stripe }} />}
      {isCelebrating && <span className={css.flash} />}
      <div className="flex items-center gap-1 pe-1.5">
        <TaskCheck done={isDone} late={isLate} celebrating={isCelebrating} onClick={tick} />
        <button
          type="button"
          aria-label={`ویرایش ${task.title}`}
          onClick={() => openEditor({ task })}
          className="min-w-0 flex-1 overflow-hidden py-0.5 text-start"
        >
          <TaskChips task={task} overdue={overdue} hideTime={hideTime} exams={exams} examQuiet={examQuiet} />
          <TaskTitle title={task.title} color={color} done={isDone} />
          <TaskProgressLine task={task} isUnderWay={isCurrent && timerStatus !== 'idle'} />
        </button>
        <div className={mergeClassNames('flex gap-1', isSettled && 'invisible')}>
          {offerTime && !task.start_time && <SetTimeButton title={task.title} onClick={() => openTime(task)} />}
          <PlayButton current={isCurrent} running={timerStatus === 'running'} onClick={() => play(task)} />
        </div>
      </div>
      {overdue && (
        <div className={isSettled ? 'invisible' : undefined}>
          <LateActions task={task} onDone={tick} />
        </div>
      )}
      {task.metrics.length > 0 && (
        <div className="flex flex-wrap gap-1.5 py-1 ps-12 pe-2">
          {task.metrics.map((metric, index) => (
            <MetricChip key={index} metric={metric} onClick={() => openMetrics(task)} />
          ))}
        </div>
      )}
    </article>
  )
})

const SetTimeButton = ({ title, onClick }: { title: string; onClick: () => void }) => (
  <IconButton
    label={`یه ساعت برای ${title}`}
    title="ساعت بذار"
    tone="plain"
    size={36}
    round
    className="relative text-mut"
    onClick={onClick}
  >
    <Icon name="clock" size={18} />
    <span className="absolute end-1 bottom-1 rounded-full bg-surf p-px">
      <Icon name="plus" size={10} strokeWidth={3.4} />
    </span>
  </IconButton>
)

const PlayButton = ({ current, running, onClick }: { current: boolean; running: boolean; onClick: () => void }) => (
  <IconButton
    label={running ? 'رفتن به تایمر' : 'شروع تمرکز روی این کار'}
    tone="plain"
    size={38}
    round
    className={current ? 'bg-grad-brand text-on-brand' : 'bg-ink/7 text-brand-text'}
    onClick={onClick}
  >
    <Icon name={running ? 'timer' : 'play'} size={16} />
  </IconButton>
)
