import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Badge } from '@/ui/surfaces/Badge'
import type { StudyTask } from '../../data/records/tasks'
import { formatClockMinutes } from '../../planner/plannerTime'
import { roundsLeft, splitTaskTitle, taskStart } from './taskRows'

interface TimerTaskRowProps {
  task: StudyTask
  /** Left over from an earlier day. */
  late: boolean
  /** The timer is set to it. */
  current: boolean
  next: boolean
  /** A tap starts the round. */
  starting: boolean
  /** The length of a focus round. */
  roundMinutes: number
  onPick: () => void
}

export function TimerTaskRow({ task, late, current, next, starting, roundMinutes, onPick }: TimerTaskRowProps) {
  const { subject, work } = splitTaskTitle(task.title)
  const start = taskStart(task)
  const left = roundsLeft(task)
  const place = task.topic_label || task.book_label
  const rounds = `${toPersianDigits(left)} دور${task.completed_pomodoros > 0 ? ' مونده' : ''}`
  return (
    <button
      type="button"
      aria-label={starting ? `${task.title}، شروع` : task.title}
      aria-current={current || undefined}
      onClick={onPick}
      className={mergeClassNames(
        'press-98 flex w-full items-center gap-3 rounded-vm-lg p-2.5 text-start',
        current && 'bg-brand-quiet inset-ring-[1.5px] inset-ring-brand-mark',
        !current && 'bg-raised inset-ring',
        !current && (next ? 'inset-ring-brand-mark/45' : 'inset-ring-line'),
      )}
    >
      <span
        className={mergeClassNames(
          'grid size-12 shrink-0 place-content-center rounded-vm-md text-center',
          late ? 'bg-ember-quiet text-ember-text' : 'bg-ink/6',
          !late && (start === null ? 'text-mut' : 'text-ink'),
        )}
      >
        <span className="font-black text-[14px] leading-tight">
          {toPersianDigits(start === null ? left : formatClockMinutes(start))}
        </span>
        <span className="text-[10px] leading-tight opacity-80">{start === null ? 'دور' : 'ساعت'}</span>
      </span>
      <span className="min-w-0 flex-1">
        {(subject || late || next || current) && (
          <span className="mb-1 flex flex-wrap gap-1">
            {subject && <Badge tone="info">{subject}</Badge>}
            {late && <Badge tone="ember">عقب‌افتاده</Badge>}
            {next && <Badge tone="brand">بعدی</Badge>}
            {current && <Badge tone="brand">الان روی این</Badge>}
          </span>
        )}
        <span className="line-clamp-2 font-extrabold text-[14px] text-ink leading-relaxed">{work}</span>
        <span className="block truncate text-[11.5px] text-faint">
          {`${rounds}، ${toPersianDigits(left * roundMinutes)} دقیقه`}
          {place && ` • ${place}`}
        </span>
      </span>
      <RowEnd starting={starting} current={current} />
    </button>
  )
}

function RowEnd({ starting, current }: Pick<TimerTaskRowProps, 'starting' | 'current'>) {
  if (starting)
    return (
      <span className="grid size-9 shrink-0 place-items-center rounded-full bg-grad-brand text-on-brand shadow-vm-brand">
        <Icon name="play" size={15} />
      </span>
    )
  if (current) return <Icon name="check" size={20} strokeWidth={2.8} className="shrink-0 text-brand-text" />
  return <span className="size-5 shrink-0 rounded-full border-2 border-line-strong" />
}
