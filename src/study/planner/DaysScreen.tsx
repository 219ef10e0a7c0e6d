import { useEffect, useState } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { runWhenIdle } from '@/core/time/idle'
import { takingRow } from '@/ui/activity/strayTaps'
import { LookedAtContext } from '@/ui/activity/useKeptRows'
import { useScreenActive } from '@/ui/env/screenActive'
import { addDays, dayStatus } from '../data/days/calendar'
import type { PlannerData } from './data/usePlannerData'
import { DayPlan } from './day/DayPlan'
import { PlannerExams } from './exams/PlannerExams'
import { type DayMove, DayPager } from './pager/DayPager'
import { prepareDoneSound } from './plannerChoices'
import { usePlanner } from './plannerContext'
import { closeTimeHint, isTimeHintClosed } from './plannerMemory'
import { useMovedPlan } from './useMovedPlan'
import { WeekBar } from './weekBar/WeekBar'

interface DaysScreenProps {
  day: string
  data: PlannerData
  onShowDay: (day: string) => void
}

export function DaysScreen({ day, data, onShowDay }: DaysScreenProps) {
  const { examTags } = usePlanner()
  const [move, setMove] = useState<DayMove | null>(null)
  if (move && move.from !== day) setMove(null)
  const movedPlan = useMovedPlan()
  const [isHintClosed, setHintClosed] = useState(isTimeHintClosed)
  const isActive = useScreenActive()
  useEffect(() => (isActive ? runWhenIdle(prepareDoneSound) : undefined), [isActive])

  function markOf(marked: string) {
    // The cached agenda has the routines' occurrences already, and is far shorter than the list of all tasks.
    const tasks = data.agendaOf(marked).map(({ task }) => task)
    return dayStatus(marked, tasks, [], data.today)
  }

  const closeHint = takingRow(() => {
    closeTimeHint()
    setHintClosed(true)
  })

  // The bar only asks the pager to move. The selection follows when the pager has settled, and quick clicks add up until
  // then.
  const heading = move?.to ?? day
  const goTo = (next: string) => setMove({ from: day, to: next })
  return (
    <div {...movedPlan}>
      <PlannerExams />
      <WeekBar
        selected={day}
        heading={heading}
        today={data.today}
        markOf={markOf}
        examsOf={examTags.tagsOfDay}
        onSelect={goTo}
        onShift={weeks => goTo(addDays(heading, 7 * weeks))}
      />
      <DayPager
        day={day}
        move={move}
        onSettle={(settled, swiped) => {
          if (swiped) trackEvent('planner_day_swipe')
          onShowDay(settled)
        }}
        onStay={() => setMove(null)}
      >
        {paneDay => (
          <LookedAtContext value={paneDay === day}>
            <DayPlan day={paneDay} data={data} onCloseHint={isHintClosed ? undefined : closeHint} />
          </LookedAtContext>
        )}
      </DayPager>
    </div>
  )
}
