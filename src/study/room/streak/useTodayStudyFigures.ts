import { useOnline } from '@/ui/env/signals'
import { dayAgenda } from '../../data/days/calendar'
import { useTodayKey } from '../../data/days/today'
import { useStudyStore } from '../../data/store/studyStore'
import { dayPlanSummary, usualDailyCapacity } from '../../planner/plannerTime'
import { type FlameView, streakFlame } from './streakFlame'
import { useStreakWeek } from './useStreakWeek'
import { useStudyHistory } from './useStudyHistory'

export interface TodayStudyFigures {
  /** device: the server's part is missing. */
  state: 'ready' | 'loading' | 'device'
  minutes: number
  /** The day's plan, or else what the student usually does. */
  goal: { minutes: number; source: 'plan' | 'usual' } | null
  flame: FlameView
}

export function useTodayStudyFigures(focusSeconds: number): TodayStudyFigures {
  const today = useTodayKey()
  const tasks = useStudyStore(state => state.tasks)
  const routines = useStudyStore(state => state.routines)
  const roundMinutes = useStudyStore(state => state.preferences.focus_minutes)
  const isOnline = useOnline()
  const { days } = useStudyHistory()
  const { server, todayMinutes, streak, freeze } = useStreakWeek(focusSeconds)

  const load = server === 'loading' && !isOnline ? 'offline' : server
  const { planned } = dayPlanSummary(dayAgenda(today, tasks, routines, today), roundMinutes)
  const usual = usualDailyCapacity(days.slice(-15, -1).map(day => Math.round(day.focus_seconds / 60)))
  return {
    state: load === 'offline' ? 'device' : load,
    minutes: todayMinutes,
    goal: planned ? { minutes: planned, source: 'plan' } : usual ? { minutes: usual, source: 'usual' } : null,
    flame: streakFlame({ load, status: freeze.status, days: streak }),
  }
}
