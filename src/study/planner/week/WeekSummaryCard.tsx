/*
 * Draws a week of study as a card: the total studied with its change against the week before, a
 * bar for each day, and three small figures. The numbers come ready-made in `figures`, which
 * `weekFigures` builds, so the code here only chooses texts, colours and bar heights. A tap on a
 * bar goes back to the caller through `onPickDay`, with the day of that bar. The card keeps no
 * state of its own.
 */
import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Badge } from '@/ui/surfaces/Badge'
import { Card } from '@/ui/surfaces/Card'
import { weekdayIndex, weekdayShortNames } from '../../data/days/calendar'
import type { WeekDaySummary, WeekFigures } from './weekFigures'

interface WeekSummaryCardProps {
  figures: WeekFigures
  /**
   * Is compared with the days as text, so it must have their format, one in which text order is
   * date order.
   */
  today: string
  onPickDay: (day: string) => void
}

export function WeekSummaryCard({ figures, today, onPickDay }: WeekSummaryCardProps) {
  // `change` is null unless something was studied on the matching days of the week before, and
  // then the badge is left out. A change of 0 still shows, as +0 in the brand tone. The sign is
  // written by hand because the number goes through `Math.abs`: for −25 the badge joins a minus
  // sign and 25.
  const { days, studied, planned, done, total, studyDays, change, scale } = figures
  return (
    <Card tone="brand" pad="lg" className="flex flex-col gap-4">
      <div className="flex items-start justify-between gap-2">
        <p className="text-[12px] text-mut">
          این هفته خوندی
          <strong className="block font-black text-[22px] text-ink">
            {studied > 0 ? formatMinutesLong(studied) : 'هنوز هیچی'}
          </strong>
        </p>
        {change !== null && (
          <Badge tone={change >= 0 ? 'brand' : 'ember'} className="py-1 text-[11.5px]">
            <bdi dir="ltr">{`${change >= 0 ? '+' : '−'}${toPersianDigits(Math.abs(change))}٪`}</bdi> از هفتهٔ قبل
          </Badge>
        )}
      </div>
      <ul aria-label="روزهای هفته" className="grid grid-cols-7 gap-1">
        {days.map(summary => (
          <li key={summary.day}>
            <WeekDayBar summary={summary} scale={scale} today={today} onPick={() => onPickDay(summary.day)} />
          </li>
        ))}
      </ul>
      <div className="grid grid-cols-3 gap-1.5">
        <WeekStat value={`${toPersianDigits(studyDays)} روز`} label="درس خوندی" />
        <WeekStat value={total ? toPersianDigits(`${done} از ${total}`) : '—'} label="کار انجام شد" />
        <WeekStat value={planned ? formatMinutesLong(planned) : '—'} label="برنامه چیده بودی" />
      </div>
    </Card>
  )
}

interface WeekDayBarProps {
  summary: WeekDaySummary
  scale: number
  today: string
  onPick: () => void
}

/** The outline is what was planned, and the fill is what was studied. */
function WeekDayBar({ summary: { day, planned, studied }, scale, today, onPick }: WeekDayBarProps) {
  const letter = weekdayShortNames[weekdayIndex(day)]
  // `scale` is at least 60 and no less than the studied or planned minutes of any day, so nothing
  // is divided by zero and no bar outgrows its frame. With a scale of 120, 90 minutes give a
  // height of 75%.
  const heightOf = (minutes: number) => ({ height: `${(100 * minutes) / scale}%` })
  return (
    <button
      type="button"
      aria-label={`${letter}: ${formatMinutesLong(studied)} از ${formatMinutesLong(planned)}`}
      onClick={onPick}
      className="press-95 flex w-full flex-col items-center gap-1.5"
    >
      <span className="relative h-20 w-6.5 rounded-vm-xs bg-ink/5">
        {day <= today && (
          <span
            className={mergeClassNames(
              'absolute inset-x-0 bottom-0 rounded-vm-xs',
              day === today ? 'bg-grad-brand' : 'bg-brand/55',
            )}
            style={heightOf(studied)}
          />
        )}
        {planned > 0 && (
          <span
            className="absolute inset-x-0 bottom-0 rounded-vm-xs border-[1.5px] border-faint border-dashed"
            style={heightOf(planned)}
          />
        )}
      </span>
      <span
        className={mergeClassNames(
          'grid size-6 place-items-center rounded-full font-extrabold text-[11px]',
          day === today ? 'bg-brand text-on-brand' : 'text-mut',
        )}
      >
        {letter}
      </span>
    </button>
  )
}

const WeekStat = ({ value, label }: { value: string; label: string }) => (
  <p className="flex flex-col justify-center rounded-vm-md bg-ink/5 px-1 py-2 text-center text-[10.5px] text-mut">
    <strong className="text-balance font-extrabold text-[12.5px] text-ink">{value}</strong>
    {label}
  </p>
)
