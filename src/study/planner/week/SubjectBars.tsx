/*
 * Shows how the study time is shared between subjects, one bar for each, or a text when there are
 * none. The label serves as the key, so it must be unique in the list.
 */
import { formatMinutesLong } from '@/core/format/durations'
import { ProgressBar } from '@/ui/indicators/ProgressBar'
import type { SubjectMinutes } from '../data/studyLog'

/** Shows each subject's minutes against those of the largest one. */
export function SubjectBars({ subjects, emptyText }: { subjects: SubjectMinutes[]; emptyText: string }) {
  if (!subjects.length) return <p className="text-[12px] text-mut leading-relaxed">{emptyText}</p>
  // The largest subject fills its bar: 90 and 45 minutes give 1 and 0.5. The floor of 1 avoids
  // dividing by zero when every subject has 0 minutes.
  const most = Math.max(1, ...subjects.map(({ minutes }) => minutes))
  return (
    <ul className="flex flex-col gap-2.5">
      {subjects.map(({ label, minutes }) => (
        <li key={label} className="flex flex-col gap-1">
          <span className="flex items-baseline justify-between gap-3 text-[12px]">
            <span className="truncate font-bold text-ink">{label}</span>
            <span className="shrink-0 text-mut">{formatMinutesLong(minutes)}</span>
          </span>
          <ProgressBar value={minutes / most} label={label} />
        </li>
      ))}
    </ul>
  )
}
