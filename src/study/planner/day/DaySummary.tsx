import type { ReactNode } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { addDays } from '../../data/days/calendar'
import { useStudyToday } from '../../data/days/today'
import type { StudyTask } from '../../data/records/tasks'
import { useStudyStore } from '../../data/store/studyStore'
import { studiedOn } from '../data/studyLog'
import { moveTasks } from '../data/taskEdits'
import type { PlannerData } from '../data/usePlannerData'
import type { DayLoad } from '../plannerTime'
import { DayHeader, HeavyDayWarning } from './DayHeader'
import { spillTasks } from './dayFigures'
import { NowStudyingCard } from './NowStudyingCard'
import { useKeptPlace } from './useKeptPlace'

interface DaySummaryProps {
  day: string
  /** The day's own tasks, without the overdue ones. */
  tasks: readonly StudyTask[]
  load: DayLoad
  heavy: boolean
  /** The overdue tasks are open below, so nothing may come in above them. */
  lateOpen: boolean
  data: PlannerData
}

/** The day's header with what belongs into it. A day without tasks has none, unless the timer is set to a task today. */
export function DaySummary(props: DaySummaryProps) {
  const { day, tasks, load, heavy, lateOpen, data } = props
  const { today, log, capacity } = data
  const warning = useKeptPlace(heavy, lateOpen || !heavy) && capacity !== null && (
    <div className={heavy ? undefined : 'invisible'}>
      <Warning {...props} capacity={capacity} />
    </div>
  )
  if (day === today) return <TodaySummary {...props}>{warning}</TodaySummary>
  if (!tasks.length) return null
  return (
    <DayHeader day={day} today={today} load={load} studied={day < today ? studiedOn(log, day) : 0}>
      {warning}
    </DayHeader>
  )
}

function TodaySummary({ day, tasks, load, lateOpen, data, children }: DaySummaryProps & { children: ReactNode }) {
  const { stats } = useStudyToday()
  const hasTimerTask = useStudyStore(state => state.timer.taskId !== null)
  if (!useKeptPlace(tasks.length > 0 || hasTimerTask, lateOpen)) return null
  const studied = Math.max(Math.round(stats.focus_seconds / 60), studiedOn(data.log, day))
  return (
    <DayHeader day={day} today={day} load={load} studied={studied}>
      <NowStudyingCard agenda={data.agendaOf(day)} roundMinutes={data.roundMinutes} />
      {children}
    </DayHeader>
  )
}

function Warning({ day, tasks, load, data, capacity }: DaySummaryProps & { capacity: number }) {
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
