import { memo, useEffect, useState } from 'react'
import { openDrawerCount } from '@/core/history/drawerHistory'
import { useKeptRows, useLookedAt } from '@/ui/activity/useKeptRows'
import { weekDaysOf } from '../../data/days/calendar'
import type { StudyTask } from '../../data/records/tasks'
import { useStudyStore } from '../../data/store/studyStore'
import { StudyRoomEntryCard } from '../../room/tiles/StudyRoomEntryCard'
import { AwaitedPlan } from '../AwaitedPlan'
import { overdueTasks, withoutOverdue } from '../data/agendas'
import { studiedOn } from '../data/studyLog'
import type { PlannerData } from '../data/usePlannerData'
import { ExamBudgetCard } from '../exams/ExamBudgetCard'
import { ExamCheckIn } from '../exams/ExamCheckIn'
import { OverdueBlock } from '../overdue/OverdueBlock'
import { usePlanner } from '../plannerContext'
import { dayPlanSummary, totalTaskMinutes } from '../plannerTime'
import { TaskList } from '../task/TaskList'
import { DayTimeline } from '../timeline/DayTimeline'
import { TimeHintCard } from '../timeline/TimeHintCard'
import { DaySummary } from './DaySummary'
import { groupByExam, isHeavyDay } from './dayFigures'
import { buildDayReport } from './dayReport'
import { EmptyDay } from './EmptyDay'
import { PlannerLinks } from './PlannerLinks'
import { useSteady } from './useSteady'
import { WorkReportCard } from './WorkReportCard'

interface DayPlanProps {
  day: string
  data: PlannerData
  /** It is absent once the student has closed the hint about start times. */
  onCloseHint?: () => void
}

/** One pane of the day pager. */
export const DayPlan = memo(function DayPlan({ day, data, onCloseHint }: DayPlanProps) {
  const { today, roundMinutes, capacity } = data
  const [isToday, isPast] = [day === today, day < today]
  const agenda = data.agendaOf(day)
  const overdue = overdueTasks(agenda)
  const [isLateOpen, setLateOpen] = useState(false)
  const isLookedAt = useLookedAt()
  const hasOverdue = overdue.length > 0
  useEffect(() => {
    // Those that she has dealt with one by one stay, but not if all went in a sheet, or before she came back.
    if (!hasOverdue && (!isLookedAt || openDrawerCount() > 0)) setLateOpen(false)
  }, [hasOverdue, isLookedAt])
  const current = withoutOverdue(agenda)
  // The student has moved or deleted the others in a sheet, and must not meet them again below it.
  const items = useKeptRows(current, ({ task }) => task.id).filter(item => current.includes(item))
  const tasks = items.map(({ task }) => task)
  const timed = tasks.filter(task => task.start_time)
  const untimed = tasks.filter(task => !task.start_time)
  const load = dayPlanSummary(items, roundMinutes)
  const isHeavy = !isPast && capacity !== null && isHeavyDay(load.open, capacity)
  const hasOpen = useSteady(load.done < load.total, load.done > 0)
  const hasTimerTask = useStudyStore(state => state.timer.taskId !== null)
  const hasSummary = tasks.length > 0 || (isToday && hasTimerTask)
  const isSummaryFirst = useSteady(hasSummary, isLateOpen)
  const summary = (hasSummary || isSummaryFirst) && (
    <DaySummary day={day} tasks={tasks} load={load} heavy={isHeavy} lateOpen={isLateOpen} data={data} />
  )
  const report = day <= today ? buildDayReport(day, tasks, data) : null
  const showsReport = report && (report.minutes > 0 || report.done > 0 || (isToday && agenda.length > 0))

  return (
    <div className="flex flex-col gap-3.5">
      {isToday && <ExamCheckIn today={today} lateOpen={isLateOpen} />}
      {isSummaryFirst && summary}
      <OverdueBlock
        tasks={overdue}
        open={isLateOpen}
        today={today}
        heavy={isHeavy}
        roundMinutes={roundMinutes}
        onOpenChange={setLateOpen}
      />
      {/* Brought here from the open block above, the day's first task must not push that down. */}
      {!isSummaryFirst && summary}
      {timed.length > 0 && <DayTimeline day={day} today={today} tasks={timed} roundMinutes={roundMinutes} />}
      {hasOpen && !timed.length && !isPast && onCloseHint && <TimeHintCard isToday={isToday} onClose={onCloseHint} />}
      <UntimedTasks
        tasks={untimed}
        followsOthers={timed.length > 0 || hasOverdue || isLateOpen}
        offerTime={!isPast}
        roundMinutes={roundMinutes}
      />
      {agenda.length === 0 &&
        (data.awaited ? (
          <AwaitedPlan state={data.awaited} />
        ) : (
          <EmptyDay day={day} today={today} catalogue={data.catalogue} />
        ))}
      {showsReport && <WorkReportCard report={report} today={today} />}
      <PlannerLinks weekMinutes={studiedOn(data.log, ...weekDaysOf(day))} isKnown={!data.awaited} />
      <StudyRoomEntryCard />
    </div>
  )
})

interface UntimedTasksProps {
  tasks: StudyTask[]
  /** Timed or overdue tasks stand above, so the list needs a heading. */
  followsOthers: boolean
  offerTime: boolean
  roundMinutes: number
}

function UntimedTasks({ tasks, followsOthers, offerTime, roundMinutes }: UntimedTasksProps) {
  const { examTags, openExam } = usePlanner()
  const { groups, own } = groupByExam(tasks, examTags)
  const plainTitle = followsOthers ? 'هر وقت شد' : undefined
  return (
    <>
      {groups.map(({ tag, tasks }) => (
        <ExamBudgetCard
          key={tag.programId}
          tag={tag}
          count={tasks.length}
          minutes={totalTaskMinutes(tasks, roundMinutes)}
          onOpen={() => openExam(tag.programId)}
        >
          <TaskList tasks={tasks} examQuiet offerTime={offerTime} />
        </ExamBudgetCard>
      ))}
      <TaskList title={groups.length ? 'کارهای خودت' : plainTitle} tasks={own} offerTime={offerTime} />
    </>
  )
}
