/*
 * Shows the planner's open tasks for a run of days that begins today, without a way to edit them
 * here. Today's key and the number of days give the dates, the open tasks of those dates become
 * kept tasks, and that one map feeds both the figures and the list of days. Until the study store
 * is hydrated, placeholders stand in for both. The button in the footer hands over to the caller
 * to open the planner.
 */
import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { addDays } from '@/study/data/days/calendar'
import { useTodayKey } from '@/study/data/days/today'
import { useStudyStore } from '@/study/data/store/studyStore'
import { useOpenTasksByDay } from '@/study/planner/data/planTasks'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { PlanDaysView } from './PlanDaysView'
import { type KeptTasks, keptTaskOf, minutesOf } from './planDays'

interface PlanViewCardProps {
  /** From 1 to 14. */
  days: number
  /**
   * The card does no navigation itself; the footer's button just calls this.
   */
  onOpenPlanner: () => void
}

/** Shows what the planner holds for the coming days. Nothing can be changed here. */
export function PlanViewCard({ days, onOpenPlanner }: PlanViewCardProps) {
  const today = useTodayKey()
  // Without this check, tasks that haven't loaded yet would look like an empty planner. It decides
  // what is drawn, not which hooks run, as hooks have to be called on every render.
  const isHydrated = useStudyStore(state => state.hydrated)
  // Place 0 is today, so `days` of 3 gives today and the two days after it.
  const dates = Array.from({ length: days }, (_, place) => addDays(today, place))
  const open = useOpenTasksByDay(dates)
  // Turns estimated rounds into minutes through `keptTaskOf`, which counts at least one round: an
  // estimate of 0 gives 25 minutes and one of 3 gives 75.
  const kept: KeptTasks = new Map([...open].map(([date, tasks]) => [date, tasks.map(keptTaskOf)]))
  // The list of days is built for plans, so it gets a plan that has each date but no items. The
  // rows then come from `kept` alone, and days without tasks are still passed on.
  return (
    <section
      aria-label="برنامهٔ الانت"
      aria-busy={!isHydrated}
      className="flex flex-col gap-4 rounded-vm-xl bg-surf p-4 inset-ring inset-ring-line"
    >
      <header className="flex items-center gap-3">
        <span className="grid size-10 shrink-0 place-items-center rounded-vm-md bg-hover text-mut">
          <Icon name="cal" size={20} />
        </span>
        <div className="min-w-0 flex-1">
          <p className="font-extrabold text-[11.5px] text-faint">برنامهٔ الانت تو «برنامه»</p>
          <h3 className="font-black text-[15px] text-ink leading-6">
            {days === 7 ? 'هفت روز پیش رو' : `${toPersianDigits(days)} روز پیش رو`}
          </h3>
        </div>
        <span className="flex shrink-0 items-center gap-1 rounded-full bg-hover px-2.5 py-1 font-extrabold text-[11px] text-mut">
          <Icon name="eye" size={12} />
          فقط نمایش
        </span>
      </header>
      {isHydrated ? (
        <>
          <PlanFigures tasks={[...kept.values()].flat()} today={today} />
          <PlanDaysView plan={{ days: dates.map(date => ({ date, items: [] })) }} today={today} kept={kept} view />
        </>
      ) : (
        [0, 1, 2].map(row => <Skeleton key={row} rounded="lg" className="h-14" />)
      )}
      <footer className="flex flex-wrap items-center justify-between gap-2">
        <p className="flex items-center gap-1.5 text-[11.5px] text-faint">
          <Icon name="lock" size={12} />
          اینجا فقط نشونت می‌دم؛ چیزی عوض نمی‌شه.
        </p>
        <button
          type="button"
          onClick={onOpenPlanner}
          className="-my-2 flex min-h-11 items-center gap-1 font-extrabold text-[12.5px] text-brand-text"
        >
          باز کردن «برنامه»
          <Icon name="fwd" size={14} strokeWidth={2.4} />
        </button>
      </footer>
    </section>
  )
}

/**
 * Mixes two sources: the count and the minutes come from the tasks passed in, but the overdue
 * count is read from the whole store.
 */
function PlanFigures({ tasks, today }: { tasks: { minutes: number }[]; today: string }) {
  // Day keys in year-month-day form compare as text in calendar order, so "2026-01-09" is before
  // "2026-01-10". A task due today isn't overdue, and neither is one without a due date or one
  // that was completed or skipped.
  const overdue = useStudyStore(
    state =>
      state.tasks.filter(task => !task.is_completed && !task.is_skipped && task.due_date && task.due_date < today)
        .length,
  )
  // An empty list sums to 0, which hides the clock and leaves the text that says nothing is
  // planned.
  const minutes = minutesOf(tasks)
  return (
    <p className="flex flex-wrap gap-x-4 gap-y-1.5 text-[12.5px] text-mut">
      <span>{tasks.length > 0 ? `${toPersianDigits(tasks.length)} کار` : 'کاری نچیدی'}</span>
      {minutes > 0 && (
        <span className="flex items-center gap-1.5">
          <Icon name="clock" size={14} className="text-faint" />
          {formatMinutesLong(minutes)}
        </span>
      )}
      {overdue > 0 && (
        <span className="flex items-center gap-1.5 text-ember-text">
          <Icon name="alert" size={14} />
          {toPersianDigits(overdue)} کار عقب‌افتاده
        </span>
      )}
    </p>
  )
}
