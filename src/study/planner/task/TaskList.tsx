/*
 * Lists tasks as cards under an optional heading that counts them. `MovingTasks` receives the
 * tasks and calls back for the card of each one.
 */
import { toPersianDigits } from '@/core/format/persian'
import type { StudyTask } from '../../data/records/tasks'
import { MovingTasks } from './MovingTasks'
import { TaskCard, type TaskCardProps } from './TaskCard'

/**
 * Every card option except the task itself is accepted here and handed unchanged to all cards of
 * the list.
 */
interface TaskListProps extends Omit<TaskCardProps, 'task'> {
  title?: string
  tasks: readonly StudyTask[]
}

export function TaskList({ title, tasks, ...card }: TaskListProps) {
  // An empty list leaves out its heading as well, so no title with a zero appears.
  if (!tasks.length) return null
  return (
    <section aria-label={title} className="flex flex-col gap-2">
      {title && <ListHeading title={title} count={tasks.length} />}
      <MovingTasks tasks={tasks} leaveTo={{ scale: 0.96 }}>
        {task => <TaskCard task={task} {...card} />}
      </MovingTasks>
    </section>
  )
}

export const ListHeading = ({ title, count }: { title: string; count: number }) => (
  <h3 className="flex items-baseline gap-1.5 px-1 font-extrabold text-[13px] text-ink">
    {title}
    <span className="text-[12px] text-faint">{toPersianDigits(count)}</span>
  </h3>
)
