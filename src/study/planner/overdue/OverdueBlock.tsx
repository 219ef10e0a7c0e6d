import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { sum } from '@/core/sum'
import { trackEvent } from '@/core/telemetry/telemetry'
import { takingRow } from '@/ui/activity/strayTaps'
import { useKeptRows } from '@/ui/activity/useKeptRows'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { StudyTask } from '../../data/records/tasks'
import { useStudyStore, wasChangedElsewhere } from '../../data/store/studyStore'
import { moveTasks } from '../data/taskEdits'
import { usePlanner } from '../plannerContext'
import { openTaskMinutes } from '../plannerTime'
import { TaskQuickAction } from '../task/LateActions'
import type { ShownTask } from '../task/shownTask'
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
  const rows = useKeptRows(tasks, task => task.id).flatMap((task): ShownTask | [] => {
    if (current.has(task)) return task
    const now = stored.find(({ id }) => id === task.id)
    if (now?.is_completed && now.due_date === task.due_date) return now
    // It looks as it did before, and so keeps its height. One that she has deleted in its sheet leaves.
    return now || wasChangedElsewhere(task) ? { ...task, isGone: true } : []
  })
  return (
    <ul className="flex flex-col gap-2">
      {rows.map(task => (
        <li key={task.id}>
          <TaskCard task={task} overdue />
        </li>
      ))}
    </ul>
  )
}
