import { useState } from 'react'
import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { sum } from '@/core/sum'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { StudyTask } from '../../data/records/tasks'
import { moveTasks } from '../data/taskEdits'
import { usePlanner } from '../plannerContext'
import { openTaskMinutes } from '../plannerTime'
import { TaskQuickAction } from '../task/LateActions'
import { TaskList } from '../task/TaskList'

interface OverdueBlockProps {
  /** Those that the list shows. It keeps what has just left, while the student taps. */
  rows: StudyTask[]
  tasks: StudyTask[]
  today: string
  heavy: boolean
  roundMinutes: number
}

/** Holds the unfinished tasks of earlier days. It starts closed, so that they don't bury today's own plan. */
export function OverdueBlock({ rows, tasks, today, heavy, roundMinutes }: OverdueBlockProps) {
  const { openSheet } = usePlanner()
  const [isOpen, setOpen] = useState(false)
  const minutes = sum(tasks.map(task => openTaskMinutes(task, roundMinutes)))
  const fitsToday = !heavy && tasks.length <= 3 && minutes <= 120

  function bringToToday() {
    trackEvent('planner_late_today')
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
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
        className="flex h-12 w-full items-center gap-2 rounded-[inherit] px-3.5 text-ember-text"
      >
        <Icon name="history" size={17} />
        <span className="flex-1 text-start font-extrabold text-[13.5px]">
          {`${toPersianDigits(tasks.length)} کار عقب‌افتاده`}
        </span>
        {minutes > 0 && <span className="text-[11.5px] text-mut">{formatMinutesLong(minutes)}</span>}
        <Icon name="chev" size={16} className={mergeClassNames('transition-transform', isOpen && 'rotate-180')} />
      </button>
      {isOpen && (
        <div className="flex flex-col gap-2.5 px-2 pb-2">
          <div className="flex flex-wrap gap-1.5 px-1">
            {fitsToday && <TaskQuickAction icon="cal" label="بیارشون امروز" tone="ember" onClick={bringToToday} />}
            <TaskQuickAction icon="shuffle" label="پخش تو روزهای بعد" tone="brand" onClick={spread} />
          </div>
          <TaskList tasks={rows} overdue />
        </div>
      )}
    </section>
  )
}
