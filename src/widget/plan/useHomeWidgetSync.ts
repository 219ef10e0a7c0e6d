import { useEffect } from 'react'
import type { StreakStatus } from '@/study/room/streak/useStreakStatus'
import { useHomeWidgetData } from '../data/homeWidgetQuery'
import { setWidgetStudy, type WidgetStudy } from '../homeWidget'
import { updateWidgetPlan } from './updateWidgetPlan'

/** Changes often come in groups, for example after a sync. */
const settleMs = 3000

/** Keeps the widget's streak and its pictures up to date. */
export function useHomeWidgetSync(streak: StreakStatus | null) {
  const data = useHomeWidgetData()
  // Without the gift, whose claim changes no picture.
  const source = data && { designs: data.designs, live: data.live, cheers: data.cheers }

  // Both effects depend on the values as text, because the streak is a new object with each calculation.
  const study = streak && JSON.stringify(studyOf(streak))
  useEffect(() => {
    if (study) void setWidgetStudy(JSON.parse(study))
  }, [study])

  const shown = streak && JSON.stringify(streak)
  useEffect(() => {
    if (!shown || !source) return
    let stopped = false
    const timer = setTimeout(() => void updateWidgetPlan(source, JSON.parse(shown), () => stopped), settleMs)
    return () => {
      stopped = true
      clearTimeout(timer)
    }
  }, [shown, source])
}

const studyOf = ({ last, prev, run, leftAtLast, monthEnds }: StreakStatus): WidgetStudy => ({
  last,
  prev,
  run,
  left: leftAtLast,
  monthEnds,
})
