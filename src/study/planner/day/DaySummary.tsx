import type { ReactNode } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useStill } from '@/ui/activity/StillArea'
import { type AgendaItem, addDays } from '../../data/days/calendar'
import { useStudyToday } from '../../data/days/today'
import type { StudyTask } from '../../data/records/tasks'
import { useStudyStore } from '../../data/store/studyStore'
import { withoutOverdue } from '../data/agendas'
import { studiedOn } from '../data/studyLog'
import { moveTasks } from '../data/taskEdits'
import type { PlannerData } from '../data/usePlannerData'
import { type DayLoad, dayPlanSummary } from '../plannerTime'
import { DayHeader, HeavyDayWarning } from './DayHeader'
import { spillTasks } from './dayFigures'
import { NowStudyingCard } from './NowStudyingCard'

interface DaySummaryProps {
  day: string
  /** The agenda as the list below shows it. Like `heavy` it keeps the summary's height while the student taps there. */
  rows: readonly AgendaItem[]
  heavy: boolean
  data: PlannerData
}

interface SummaryPartProps extends DaySummaryProps {
  /** The day's own tasks, without the overdue ones. */
  tasks: readonly StudyTask[]
  load: DayLoad
}

/** The day's header with what belongs into it. A day without tasks has none, unless the timer is set to a task today. */
export function DaySummary(props: DaySummaryProps) {
  const { day, rows, heavy, data } = props
  const { today, log, capacity, roundMinutes } = data
  const items = withoutOverdue(data.agendaOf(day))
  const load = dayPlanSummary(items, roundMinutes)
  const part = { ...props, tasks: items.map(({ task }) => task), load }
  const warning = heavy && capacity !== null && <Warning {...part} capacity={capacity} />
  if (day === today) return <TodaySummary {...part}>{warning}</TodaySummary>
  if (!withoutOverdue(rows).length) return null
  return (
    <DayHeader day={day} today={today} load={load} studied={day < today ? studiedOn(log, day) : 0}>
      {warning}
    </DayHeader>
  )
}

function TodaySummary({ day, rows, load, data, children }: SummaryPartProps & { children: ReactNode }) {
  const { stats } = useStudyToday()
  // A tick takes its task off the timer, and must not take the header away above the next one.
  const { taskId } = useStill(useStudyStore(state => state.timer))
  if (!withoutOverdue(rows).length && taskId === null) return null
  const studied = Math.max(Math.round(stats.focus_seconds / 60), studiedOn(data.log, day))
  return (
    <DayHeader day={day} today={day} load={load} studied={studied}>
      <NowStudyingCard rows={rows} agenda={data.agendaOf(day)} roundMinutes={data.roundMinutes} />
      {children}
    </DayHeader>
  )
}

function Warning({ day, tasks, load, data, capacity }: SummaryPartProps & { capacity: number }) {
  const spill = spillTasks(tasks, load.open - capacity, data.roundMinutes)
  return (
    <HeavyDayWarning
      capacity={capacity}
      spill={spill.length}
      onSpill={() => {
        trackEvent('planner_spill')
        void moveTasks(spill, addDays(day, 1))
      }}
    />
  )
}
