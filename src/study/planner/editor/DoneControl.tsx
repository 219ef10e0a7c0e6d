import { useEffect, useEffectEvent, useState } from 'react'
import { Button } from '@/ui/controls/Button'
import { useReducedMotion } from '@/ui/env/signals'
import { Icon } from '@/ui/icons/Icon'
import { m } from '@/ui/motion/m'
import type { StudyTask } from '../../data/records/tasks'
import { setTaskDone } from '../data/taskEdits'
import { taskDoneFeedback } from '../plannerChoices'

interface DoneControlProps {
  task: StudyTask
  onRestore: () => void
  /** It is called a moment after the student has finished the task. */
  onCheered: () => void
}

const look = { size: 'lg', className: 'min-w-0 flex-1 shrink px-3 text-[15px]' } as const

export function DoneControl({ task, onRestore, onCheered }: DoneControlProps) {
  const isMotionReduced = useReducedMotion()
  const [isCheering, setCheering] = useState(false)
  const endCheer = useEffectEvent(onCheered)
  useEffect(() => {
    if (!isCheering) return
    const timer = setTimeout(endCheer, isMotionReduced ? 200 : 800)
    return () => clearTimeout(timer)
  }, [isCheering, isMotionReduced])

  function setDone(done: boolean) {
    taskDoneFeedback(done)
    setCheering(done)
    void setTaskDone(task, done)
  }

  if (task.is_skipped) {
    return (
      <Button {...look} icon={<Icon name="undo" size={18} />} onClick={onRestore}>
        برگردون به امروز
      </Button>
    )
  }
  if (task.is_completed && !isCheering) {
    return (
      <Button {...look} variant="tonal" icon={<Icon name="undo" size={18} />} onClick={() => setDone(false)}>
        انجام نشده؟ باز کن
      </Button>
    )
  }
  return (
    <Button
      {...look}
      // The button is not dimmed while it cheers, as a disabled one would be.
      aria-disabled={isCheering}
      icon={
        <m.span
          key={String(isCheering)}
          initial={isCheering && !isMotionReduced && { scale: 0.3, rotate: -25 }}
          animate={{ scale: 1, rotate: 0 }}
          transition={{ type: 'spring', stiffness: 560, damping: 20 }}
        >
          <Icon name="check" size={19} strokeWidth={2.8} />
        </m.span>
      }
      onClick={() => isCheering || setDone(true)}
    >
      {isCheering ? 'ایول، انجام شد!' : 'انجامش دادم'}
    </Button>
  )
}
