import { useRef, useState } from 'react'
import type { StudyTask } from '../../data/records/tasks'
import type { TimerState } from '../../data/records/timer'
import { materializeTask } from '../../data/store/studyActions'
import { useStudyStore } from '../../data/store/studyStore'
import { finishTimerPhase } from '../../data/timer/finishPhase'
import { setTimerPhase, setTimerTarget, startTimer } from '../../data/timer/timerActions'
import { freeStudyStore } from '../../shared/studyPageState'

/** What the next round is for. Neither a task nor a book: free study. */
export interface TaskChoice {
  taskId?: string | null
  /** The agenda's task, which a routine may have made and nobody stored yet. */
  task?: StudyTask
  /** For a round on a book without a task. */
  book?: { id: number; ref: string; label: string }
  start?: boolean
  /** The student stays on this screen after the start. */
  stay?: boolean
}

export type TaskChooser = ReturnType<typeof useChooseTask>

const readTimer = () => useStudyStore.getState().timer

/** A focus round on just this is under way. */
function isRoundOn({ taskId = null, book }: TaskChoice, timer: TimerState) {
  if (timer.status === 'idle' || timer.phase !== 'focus' || timer.taskId !== taskId) return false
  return taskId !== null || timer.bookRef === (book?.ref ?? null)
}

const noteFreeStudy = ({ taskId, book }: TaskChoice) => freeStudyStore.setState({ free: !taskId && !book })

/** Carries out what the student chose. A round on something else is ended only after the student has agreed. */
export function useChooseTask(onStarted: () => void) {
  const [pending, setPending] = useState<TaskChoice | null>(null)
  const [busy, setBusy] = useState(false)
  // A second tap comes before the screen is drawn again.
  const isBusy = useRef(false)

  async function start({ stay }: TaskChoice) {
    await startTimer()
    if (!stay) onStarted()
  }

  async function carryOut(choice: TaskChoice) {
    if (isBusy.current) return
    isBusy.current = true
    setBusy(true)
    const { taskId = null, task, book } = choice
    try {
      if (readTimer().status !== 'idle') await finishTimerPhase(false, false)
      if (task) await materializeTask(task)
      await setTimerPhase('focus')
      await setTimerTarget(taskId, book)
      noteFreeStudy(choice)
      setPending(null)
      if (choice.start) await start(choice)
    } finally {
      isBusy.current = false
      setBusy(false)
    }
  }

  return {
    busy,
    /** Waits for the student's answer in `EndRoundSwitchSheet`. */
    pending,
    async choose(choice: TaskChoice) {
      const timer = readTimer()
      if (isRoundOn(choice, timer)) {
        // A reload forgets that the running round was free study.
        noteFreeStudy(choice)
        if (choice.start) await start(choice)
      } else if (timer.status === 'idle') await carryOut(choice)
      else setPending(choice)
    },
    async confirm() {
      if (pending) await carryOut(pending)
    },
    cancel: () => setPending(null),
  }
}
