import { Icon } from '../icons/Icon'
import { ProgressRing } from './ProgressRing'

/** An empty ring, a growing ring, a tick. */
export function CompletionMark({ progress, size = 26 }: { progress: number; size?: number }) {
  if (progress > 0 && progress < 1) return <ProgressRing value={progress} size={size} stroke={3} />
  const done = progress >= 1
  return (
    <span
      role="img"
      aria-label={done ? 'تمام شده' : 'شروع نشده'}
      className={`grid shrink-0 place-items-center rounded-full ${
        done ? 'bg-brand text-on-brand' : 'inset-ring-2 inset-ring-line-strong'
      }`}
      style={{ width: size, height: size }}
    >
      {done && <Icon name="check" size={size * 0.55} strokeWidth={3.2} />}
    </span>
  )
}
