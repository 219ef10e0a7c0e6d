import { useState } from 'react'
import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { sum } from '@/core/sum'
import { persianDayNumber, weekdayIndex, weekdayShortNames } from '@/study/data/days/calendar'
import { TimelineRow } from '@/study/planner/timeline/TimelineRow'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { CounselPlan } from '../counselPlan'
import { PlanItemRow } from './PlanItemRow'
import { endOfRow, type KeptTasks, minutesOf, type PlanRow, rowsOfDay, weeksOfPlan } from './planDays'
import { dropTrailingNote, formatShortMinutes, planDayLabel } from './planTexts'

interface PlanDaysViewProps {
  plan: Pick<CounselPlan, 'days'>
  today: string
  kept: KeptTasks
  /** Shows the planner's own tasks only. */
  view?: boolean
}

/** Shows a plan day by day, mixed with the tasks that stay in the planner. */
export function PlanDaysView({ plan, today, kept, view = false }: PlanDaysViewProps) {
  const [chosen, choose] = useState<string | null>(null)
  const day = plan.days.find(({ date }) => date === chosen) ?? plan.days[0]
  if (!day) return null

  const weeks = weeksOfPlan(plan.days)
  const week = weeks.find(({ days }) => days.includes(day))!
  const keptOn = (date: string) => kept.get(date) ?? []
  const minutesOn = ({ date, items }: typeof day) => minutesOf(items) + minutesOf(keptOn(date))
  const rows = rowsOfDay(day.items, keptOn(day.date))
  const minutes = minutesOn(day)

  return (
    <div className="flex flex-col gap-3">
      {weeks.length > 1 && (
        <div role="tablist" aria-label="هفته‌های برنامه" className="swipe-row gap-2">
          {weeks.map(one => (
            <button
              key={one.label}
              type="button"
              role="tab"
              aria-selected={one === week}
              onClick={() => choose(one.days[0]!.date)}
              className={mergeClassNames(
                'min-w-27 flex-1 rounded-vm-md px-2.5 py-2 text-center',
                one === week ? 'bg-ember-quiet text-ember-text' : 'bg-ink/4 text-mut',
              )}
            >
              <span className="block font-extrabold text-[12.5px]">{one.label}</span>
              <span className="block text-[11px] opacity-80">
                {toPersianDigits(one.days.length)} روز، {formatShortMinutes(sum(one.days.map(minutesOn)))}
              </span>
            </button>
          ))}
        </div>
      )}
      {week.days.length > 1 && (
        <div role="tablist" aria-label="روزهای برنامه" className="flex gap-1">
          {week.days.map(one => (
            <button
              key={one.date}
              type="button"
              role="tab"
              aria-selected={one === day}
              aria-label={`${planDayLabel(one.date, today)}، ${formatMinutesLong(minutesOn(one))}`}
              onClick={() => choose(one.date)}
              className={mergeClassNames(
                'flex min-w-0 flex-1 flex-col items-center gap-0.5 rounded-vm-md py-2',
                one === day ? 'bg-ember text-on-brand' : 'bg-ink/4 text-mut',
              )}
            >
              <span className="text-[10.5px]">{weekdayShortNames[weekdayIndex(one.date)]}</span>
              <span className="font-black text-[14px]">{persianDayNumber(one.date)}</span>
              <span className="text-[10px] opacity-80">
                {view && minutesOn(one) === 0 ? '–' : formatShortMinutes(minutesOn(one))}
              </span>
            </button>
          ))}
        </div>
      )}
      <div className="flex flex-wrap items-baseline gap-x-2.5 gap-y-0.5">
        <b className="font-black text-[14.5px] text-ink">{planDayLabel(day.date, today)}</b>
        <span className="text-[12px] text-faint">
          {view ? viewCount(keptOn(day.date).length) : planCount(day.items.length, keptOn(day.date).length)}
        </span>
        {!(view && minutes === 0) && (
          <span className="ms-auto flex items-center gap-1 text-[12px] text-mut">
            <Icon name="clock" size={13} />
            {formatMinutesLong(minutes)}
          </span>
        )}
      </div>
      {view && rows.length === 0 && <p className="text-[12.5px] text-faint">این روز تو «برنامه» کاری نداری.</p>}
      <DayRows rows={rows} view={view} />
      <ReplacedTasks key={day.date} day={day} today={today} />
    </div>
  )
}

const viewCount = (tasks: number) => (tasks > 0 ? `${toPersianDigits(tasks)} کار` : 'کاری نیست')

const planCount = (items: number, kept: number) =>
  toPersianDigits(kept > 0 ? `${items} کار • ${kept} از قبل` : `${items} کار`)

function DayRows({ rows, view }: { rows: readonly PlanRow[]; view: boolean }) {
  const rowOf = ({ kind, item }: PlanRow) => <PlanItemRow item={item} kept={kind === 'kept'} view={view} />
  const timed = rows.flatMap(row => (row.item.start ? [{ row, start: row.item.start }] : []))
  const untimed = rows.filter(({ item }) => !item.start)
  return (
    <>
      {timed.length > 0 && (
        <ol>
          {timed.map(({ row, start }) => (
            <TimelineRow key={row.key} state="next" start={start} end={endOfRow(start, row.item.minutes)}>
              {rowOf(row)}
            </TimelineRow>
          ))}
        </ol>
      )}
      {untimed.length > 0 && (
        <ul className={mergeClassNames('flex flex-col gap-2', timed.length > 0 && 'ps-6.5')}>
          {untimed.map(row => (
            <li key={row.key}>{rowOf(row)}</li>
          ))}
        </ul>
      )}
    </>
  )
}

/** The planner's tasks that the day's items take the place of. */
function ReplacedTasks({ day, today }: { day: CounselPlan['days'][number]; today: string }) {
  const [isOpen, setOpen] = useState(false)
  const replaced = day.items.flatMap(({ replaces }) => replaces)
  if (replaced.length === 0) return null
  return (
    <div className="rounded-vm-md bg-ink/4">
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
        className="flex min-h-11 w-full items-center gap-2 px-3 text-start text-[12px] text-mut"
      >
        <Icon name="swap" size={14} className="shrink-0" />
        <span className="min-w-0 flex-1">جای {toPersianDigits(replaced.length)} کار قبلیِ این روز رو می‌گیره</span>
        <Icon name="chev" size={13} strokeWidth={2.4} className={mergeClassNames(isOpen && 'rotate-180')} />
      </button>
      {isOpen && (
        <ul className="flex flex-col gap-1 px-3 pb-3 text-[12px] text-faint leading-5">
          {replaced.map(({ id, title, date }, place) => (
            <li key={`${id} ${place}`}>
              {dropTrailingNote(title)}
              {date && date !== day.date && ` (${planDayLabel(date, today)})`}
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}
