import { useEffect, useState } from 'react'
import { whenScreenIsFree } from '@/notices/whenScreenIsFree'
import { Button } from '@/ui/controls/Button'
import { useScreenActive } from '@/ui/env/screenActive'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { closeTaskQuestion } from '../../data/afterRound/askAboutTask'
import type { StudyTask } from '../../data/records/tasks'
import { storedTask } from '../../data/store/studyActions'
import { useStudyStore } from '../../data/store/studyStore'
import { setTaskDone } from '../data/taskEdits'
import { useExamCoverage } from '../exams/useExamCoverage'
import { taskDoneFeedback } from '../plannerChoices'
import { MetricLogSheet } from './MetricLogSheet'
import { SheetFooter } from './sheetParts'

/** Asks for a task's figures after a round on it has ended, and after its last round whether it is done. */
export function AfterRoundPrompt() {
  const prompt = useOpenPrompt()
  const task = useStudyStore(({ tasks }) => tasks.find(({ id }) => id === prompt?.taskId)) ?? null
  const isLastRound = useLastShown(prompt)?.isLastRound
  const hasMetrics = task !== null && task.metrics.length > 0
  return (
    <>
      <MetricLogSheet task={hasMetrics ? task : null} afterRound lastRound={isLastRound} onClose={closeTaskQuestion} />
      <TaskDoneSheet task={hasMetrics ? null : task} onClose={closeTaskQuestion} />
    </>
  )
}

/**
 * Returns what the student is being asked. A round also ends while she is on another page or talks with the tutor, so the
 * question waits until she is on the study tab and nothing else is in its way.
 */
function useOpenPrompt() {
  const prompt = useStudyStore(state => state.metricPrompt)
  const isActive = useScreenActive()
  const taskId = prompt?.taskId ?? null
  const [openFor, setOpenFor] = useState<string | null>(null)
  if (!taskId && openFor) setOpenFor(null)

  const isOpen = openFor === taskId
  useEffect(() => {
    if (!taskId || isOpen || !isActive) return
    return whenScreenIsFree(() => {
      // She may have ticked it meanwhile.
      if (storedTask(taskId)?.is_completed) closeTaskQuestion()
      else setOpenFor(taskId)
    }, 0)
  }, [taskId, isOpen, isActive])
  return isOpen ? prompt : null
}

function TaskDoneSheet({ task, onClose }: { task: StudyTask | null; onClose: () => void }) {
  const shown = useLastShown(task)
  const countForExams = useExamCoverage()
  const title = 'این کار تموم شد؟'

  function finish() {
    if (!task) return
    taskDoneFeedback(true)
    void setTaskDone(task, true)
    countForExams(task)
    onClose()
  }

  return (
    <StudyDrawer open={task !== null} onOpenChange={next => !next && onClose()} title={title} layer={150}>
      <SheetHeader title={title} subtitle={shown?.title} onClose={onClose} />
      <p className="px-4.5 pb-5 text-[13px] text-mut">همهٔ دورهاش رو رفتی؛ اگه تموم شده، تیکش رو بزن.</p>
      <SheetFooter>
        <Button size="lg" variant="ghost" onClick={onClose}>
          بعداً
        </Button>
        <Button size="lg" className="flex-1" icon={<Icon name="check" size={18} strokeWidth={2.6} />} onClick={finish}>
          تموم شد
        </Button>
      </SheetFooter>
    </StudyDrawer>
  )
}
