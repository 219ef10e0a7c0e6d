import type { TargetAndTransition } from 'motion/react'
import type { ReactNode } from 'react'
import { AnimatePresence, m } from '@/ui/motion/m'
import { springs } from '@/ui/motion/presets'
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
          <m.li
            key={task.id}
            layout="position"
            // Without this every render would measure every row.
            layoutDependency={index}
            transition={springs.snappy}
            initial={{ opacity: 0, y: 8 }}
            animate={{ opacity: 1, y: 0 }}
            exit={{ ...leaveTo, opacity: 0, transition: { duration: 0.18 } }}
          >
            {renderRow(task)}
          </m.li>
        ))}
      </AnimatePresence>
    </ul>
  )
}
