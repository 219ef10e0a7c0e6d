import type { TargetAndTransition } from 'motion/react'
import { type MouseEvent, type ReactNode, type Ref, useLayoutEffect, useRef } from 'react'
import { AnimatePresence, m } from '@/ui/motion/m'
import { springs } from '@/ui/motion/presets'
import { afterTwoFrames } from '@/ui/sheet/afterTwoFrames'
import type { StudyTask } from '../../data/records/tasks'

interface MovingTasksProps {
  tasks: readonly StudyTask[]
  /** Where a leaving row moves to while it fades. */
  leaveTo: TargetAndTransition
  children: (task: StudyTask) => ReactNode
}

/** A list whose rows fade in, fade out and glide to their new places. Those of the first render don't animate. */
export function MovingTasks({ tasks, leaveTo, children: renderRow }: MovingTasksProps) {
  return (
    <ul className="relative flex flex-col gap-2">
      <AnimatePresence initial={false} mode="popLayout">
        {tasks.map((task, index) => (
          <MovingRow key={task.id} index={index} leaveTo={leaveTo}>
            {renderRow(task)}
          </MovingRow>
        ))}
      </AnimatePresence>
    </ul>
  )
}

interface MovingRowProps {
  index: number
  leaveTo: TargetAndTransition
  children: ReactNode
  /** AnimatePresence uses it to take a leaving row out of the list's flow. */
  ref?: Ref<HTMLLIElement>
}

/** A tap that comes sooner after a row has moved was aimed at what stood in its new place before. */
const aimingMs = 300

function MovingRow({ index, leaveTo, children, ref }: MovingRowProps) {
  const place = useRef({ index, since: 0 })
  useLayoutEffect(() => {
    if (place.current.index === index) return
    const moved = { index, since: Number.POSITIVE_INFINITY }
    place.current = moved
    // A weak phone shows it much later than it is rendered.
    afterTwoFrames(() => {
      moved.since = performance.now()
    })
  }, [index])

  function stopStrayTap(event: MouseEvent) {
    // Keys press what has the focus, wherever it lies.
    if (event.detail > 0 && event.timeStamp - place.current.since < aimingMs) event.stopPropagation()
  }
  return (
    <m.li
      ref={ref}
      layout="position"
      // Without this every render would measure every row.
      layoutDependency={index}
      transition={springs.snappy}
      initial={{ opacity: 0, y: 8 }}
      animate={{ opacity: 1, y: 0 }}
      exit={{ ...leaveTo, opacity: 0, transition: { duration: 0.18 } }}
      onClickCapture={stopStrayTap}
    >
      {children}
    </m.li>
  )
}
