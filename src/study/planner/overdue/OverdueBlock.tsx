import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { sum } from '@/core/sum'
import { trackEvent } from '@/core/telemetry/telemetry'
import { takingRow } from '@/ui/activity/strayTaps'
import { useKeptRows } from '@/ui/activity/useKeptRows'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { StudyTask } from '../../data/records/tasks'
import { useStudyStore } from '../../data/store/studyStore'
import { moveTasks } from '../data/taskEdits'
import { usePlanner } from '../plannerContext'
import { openTaskMinutes } from '../plannerTime'
import { TaskQuickAction } from '../task/LateActions'
import { TaskCard } from '../task/TaskCard'

interface OverdueBlockProps {
  tasks: StudyTask[]
  open: boolean
  today: string
  heavy: boolean
  roundMinutes: number
  onOpenChange: (open: boolean) => void
}

/** Holds the unfinished tasks of earlier days. It starts closed, so that they don't bury today's own plan. */
export function OverdueBlock({ tasks, open, today, heavy, roundMinutes, onOpenChange }: OverdueBlockProps) {
  const { openSheet } = usePlanner()
  const minutes = sum(tasks.map(task => openTaskMinutes(task, roundMinutes)))
  const fitsToday = !heavy && tasks.length <= 3 && minutes <= 120
  if (!tasks.length && !open) return null

  function bringToToday() {
    trackEvent('planner_late_today')
    onOpenChange(false)
    void moveTasks(tasks, today)
  }

  function spread() {
    trackEvent('planner_late_spread_open')
    openSheet('spreading')
  }

  return (
    <section className="rounded-vm-xl bg-ember/7 inset-ring inset-ring-ember/25">
      <button
        type="button"
        aria-expanded={open}
        onClick={takingRow(() => onOpenChange(!open))}
        className="flex h-12 w-full items-center gap-2 rounded-[inherit] px-3.5 text-ember-text"
      >
        <Icon name="history" size={17} />
        <span className="flex-1 text-start font-extrabold text-[13.5px]">
          {`${toPersianDigits(tasks.length)} کار عقب‌افتاده`}
        </span>
        {minutes > 0 && <span className="text-[11.5px] text-mut">{formatMinutesLong(minutes)}</span>}
        <Icon name="chev" size={16} className={mergeClassNames('transition-transform', open && 'rotate-180')} />
      </button>
      {open && (
        <div className="flex flex-col gap-2.5 px-2 pb-2">
          <div className={mergeClassNames('flex flex-wrap gap-1.5 px-1', !tasks.length && 'invisible')}>
            <TaskQuickAction icon="shuffle" label="پخش تو روزهای بعد" tone="brand" onClick={spread} />
            {fitsToday && (
              <TaskQuickAction icon="cal" label="بیارشون امروز" tone="ember" onClick={takingRow(bringToToday)} />
            )}
          </div>
          <OverdueTasks tasks={tasks} />
        </div>
      )}
    </section>
  )
}

/** The student goes through them one by one, so those that she has dealt with keep their places. */
function OverdueTasks({ tasks }: { tasks: StudyTask[] }) {
  const stored = useStudyStore(state => state.tasks)
  const current = new Set(tasks)
  const rows = useKeptRows(tasks, task => task.id).flatMap(task => {
    if (current.has(task)) return { task, isGone: false }
    const now = stored.find(({ id }) => id === task.id)
    if (!now) return []
    const isDone = now.is_completed && now.due_date === task.due_date
    // One that was moved or archived looks as it did before, and so keeps its height.
    return { task: isDone ? now : task, isGone: !isDone }
  })
  return (
    <ul className="flex flex-col gap-2">
      {rows.map(({ task, isGone }) => (
        <li key={task.id} inert={isGone} aria-hidden={isGone || undefined}>
          <TaskCard task={task} overdue gone={isGone} />
        </li>
      ))}
    </ul>
  )
}
