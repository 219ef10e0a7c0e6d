import { dayAgenda } from '../data/days/calendar'
import { useTodayKey } from '../data/days/today'
import { useStudyStore } from '../data/store/studyStore'

interface OpenTaskCount {
  open: number
  /** Those among them that were due on an earlier day. */
  late: number
}

/** What is still to be done today. */
export function useOpenTaskCount(): OpenTaskCount {
  const today = useTodayKey()
  const tasks = useStudyStore(state => state.tasks)
  const routines = useStudyStore(state => state.routines)
  const open = dayAgenda(today, tasks, routines, today).filter(({ task }) => !task.is_completed)
  return { open: open.length, late: open.filter(({ overdue }) => overdue).length }
}
