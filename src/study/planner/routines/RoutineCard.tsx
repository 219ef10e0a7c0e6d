import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { metricUnitLabel, weekdayMaskLabel, weekdayShortNames } from '../../data/days/calendar'
import type { StudyRoutine } from '../../data/records/tasks'
import { cardButtonLook } from '../CardHead'
import { TimeChip } from '../task/TaskChips'

export function RoutineCard({ routine, onEdit }: { routine: StudyRoutine; onEdit: () => void }) {
  const { title, start_time, weekdays, metrics, is_active } = routine
  const facts = [
    toPersianDigits(`${routine.estimated_pomodoros} دور`),
    ...metrics.map(metric => `${toPersianDigits(metric.target)} ${metricUnitLabel(metric)}`),
    routine.topic_label || routine.book_label,
  ]
  return (
    <button
      type="button"
      onClick={onEdit}
      className={mergeClassNames(cardButtonLook, 'flex flex-col gap-2 p-3.5 text-start', !is_active && 'opacity-55')}
    >
      <span className="flex w-full items-center gap-2">
        <span className="min-w-0 flex-1 truncate font-extrabold text-[14.5px] text-ink">{title}</span>
        {start_time && <TimeChip time={start_time} />}
        {!is_active && <span className="font-bold text-[11px] text-mut">خاموش</span>}
      </span>
      <span className="flex w-full items-center gap-2">
        <span aria-hidden className="flex gap-0.75">
          {weekdayShortNames.map((letter, index) => (
            <span
              key={letter}
              className={mergeClassNames(
                'grid size-5.5 place-items-center rounded-full font-extrabold text-[10px]',
                weekdays & (1 << index) ? 'bg-brand text-on-brand' : 'bg-ink/6 text-faint',
              )}
            >
              {letter}
            </span>
          ))}
        </span>
        <span className="truncate text-[11.5px] text-mut">{weekdayMaskLabel(weekdays)}</span>
      </span>
      <span className="w-full truncate text-[12px] text-mut">{joinParts(facts)}</span>
    </button>
  )
}
