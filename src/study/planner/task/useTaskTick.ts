import { useState } from 'react'
import { useDelayedWrite } from '@/ui/activity/useDelayedWrite'
import { useReducedMotion } from '@/ui/env/signals'
import type { StudyTask } from '../../data/records/tasks'
import { setTaskDone } from '../data/taskEdits'
import { useExamCoverage } from '../exams/useExamCoverage'
import { taskDoneFeedback } from '../plannerChoices'

/** A tick shows at once but is written a moment later, so that the student sees it before the card moves down its list. */
export function useTaskTick(task: StudyTask) {
  const isMotionReduced = useReducedMotion()
  const [isPending, setPending] = useState(false)
  const countForExams = useExamCoverage()
  const write = useDelayedWrite(() => {
    if (task.is_completed) return
    void setTaskDone(task, true)
    countForExams(task)
  })
  if (isPending && task.is_completed) setPending(false)

  function tick() {
    if (isPending) return
    taskDoneFeedback(!task.is_completed)
    if (task.is_completed) {
      // The task may have been finished elsewhere while its own tick was waiting, which must not undo this tap.
      write.cancel()
      void setTaskDone(task, false)
    } else {
      setPending(true)
      write.schedule(isMotionReduced ? 150 : 650)
    }
  }

  return { isDone: task.is_completed || isPending, isCelebrating: isPending && !isMotionReduced, tick }
}
