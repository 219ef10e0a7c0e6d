import type { ReactNode } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { takingRow } from '@/ui/activity/strayTaps'
import { addDays } from '../../data/days/calendar'
import { useStudyToday } from '../../data/days/today'
import type { StudyTask } from '../../data/records/tasks'
import { studiedOn } from '../data/studyLog'
import { moveTasks } from '../data/taskEdits'
import type { PlannerData } from '../data/usePlannerData'
import type { DayLoad } from '../plannerTime'
import { DayHeader, HeavyDayWarning } from './DayHeader'
import { spillTasks } from './dayFigures'
import { NowStudyingCard } from './NowStudyingCard'
import { useHeavyWarning } from './useHeavyWarning'

interface DaySummaryProps {
  day: string
  /** The day's own tasks, without the overdue ones. */
  tasks: readonly StudyTask[]
  load: DayLoad
  heavy: boolean
  /** The student goes through the overdue tasks. */
  lateOpen: boolean
  data: PlannerData
}

/** The day's header with what belongs into it. */
export function DaySummary(props: DaySummaryProps) {
  const { day, load, heavy, lateOpen, data } = props
  const { today, log, capacity } = data
  const hasWarning = useHeavyWarning(heavy, lateOpen, load)
  const warning = hasWarning && capacity !== null && <Warning {...props} capacity={capacity} />
  if (day === today) return <TodaySummary {...props}>{warning}</TodaySummary>
  return (
    <DayHeader day={day} today={today} load={load} studied={day < today ? studiedOn(log, day) : 0}>
      {warning}
    </DayHeader>
  )
}

function TodaySummary({ day, load, data, children }: DaySummaryProps & { children: ReactNode }) {
  const { stats } = useStudyToday()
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
      onSpill={takingRow(() => {
        trackEvent('planner_spill')
        void moveTasks(spill, addDays(day, 1))
      })}
    />
  )
}
