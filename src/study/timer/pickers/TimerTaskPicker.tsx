/*
 * Offers what the next round can be spent on: a task of today, a new task, a book or free study.
 * The task rows are worked out from the agenda passed in, the day and the minute, and the same
 * rows give the planned time in the heading. Picks go to the caller through callbacks, and nothing
 * is stored here. The outer component holds the drawer, while the memoized inner one draws the
 * choices and stays still as the sheet closes.
 */
import { memo, useSyncExternalStore } from 'react'
import { BookCover } from '@/books/covers/BookCover'
import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { subscribeMinuteChange } from '@/core/time/boundaries'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { useTodayKey } from '../../data/days/today'
import type { StudyTask } from '../../data/records/tasks'
import { useStudyStore } from '../../data/store/studyStore'
import { tehranMinutesNow } from '../../planner/plannerTime'
import { PickerIconTile } from './PickerIconTile'
import { PickerTile } from './PickerTile'
import { TimerTaskRow } from './TimerTaskRow'
import { roundsLeft, taskRows } from './taskRows'

interface TimerTaskPickerProps {
  open: boolean
  /** The tasks on today's agenda. */
  tasks: readonly StudyTask[]
  /**
   * Null when the timer isn't set to a task; then no row is marked as current.
   */
  currentTaskId: string | null
  /** The timer is set to free study. */
  free: boolean
  /** A pick starts the round. */
  starting?: boolean
  /** What the timer is set to was chosen on an earlier day. */
  newDay?: boolean
  /** The task or book of that day. */
  lastTitle?: string | null
  /** The book read last. */
  recent?: { book: BookRecord; label: string; onPick: () => void } | null
  /**
   * Called when the sheet is dismissed, not after a pick, so the callbacks below have to close it
   * themselves where that is wanted.
   */
  onClose: () => void
  onFree: () => void
  onBook: () => void
  onTask: (taskId: string) => void
  onNewTask: () => void
  onOpenPlan: () => void
}

/** Asks what the next round is for. */
export function TimerTaskPicker(props: TimerTaskPickerProps) {
  // The inner part gets the whole props, open included, because its memo check depends on it.
  const { open, onClose } = props
  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title="انتخاب کار" layer={135} maxHeight="88%">
      <Choices {...props} />
    </StudyDrawer>
  )
}

/**
 * Chooses the line under the title. The earlier day is mentioned only if there is a title to name;
 * a new day without one falls through to the ordinary lines. When a pick starts the round, both
 * forms say so, since the tap then has an effect at once.
 */
function subtitle({ starting, newDay, lastTitle }: TimerTaskPickerProps) {
  if (newDay && lastTitle)
    return `دیروز روی «${lastTitle}» بودی.${starting ? ' یکی رو بزن، دور همون لحظه شروع می‌شه.' : ''}`
  return starting ? 'یکی رو بزن، دور همون لحظه شروع می‌شه' : 'دقیقه‌هات به حساب همون کار و کتابش نوشته می‌شه'
}

// While the sheet closes it keeps what it showed.
const Choices = memo(
  function Choices(props: TimerTaskPickerProps) {
    // Only starting gets a default here, as the rows take it as a plain boolean. The subtitle
    // reads the raw props, where a missing value works just like false.
    const {
      tasks,
      currentTaskId,
      free,
      starting = false,
      newDay,
      recent,
      onClose,
      onTask,
      onNewTask,
      onOpenPlan,
    } = props
    // The memo check holds back new props only. A change in the store, the day or the minute can
    // still redraw the choices, then with the props last let through.
    const roundMinutes = useStudyStore(state => state.preferences.focus_minutes)
    const today = useTodayKey()
    // The snapshot is a plain number, so a signal that leaves the minute as it was causes no
    // redraw. Returning a fresh object here would make React render over and over.
    const minuteNow = useSyncExternalStore(subscribeMinuteChange, () => tehranMinutesNow())
    // The day and minute are passed in rather than read inside, so the late marks and the next
    // task move on while the sheet stays open.
    const rows = taskRows(tasks, currentTaskId, today, minuteNow)
    // Rounds are summed first and turned into minutes once. Tasks with 2 and 3 rounds left at 25
    // minutes a round give 5 × 25 = 125 minutes. No rows give 0, and the heading then leaves the
    // total out.
    const planned = rows.reduce((rounds, { task }) => rounds + roundsLeft(task), 0) * roundMinutes
    // Rows and tasks are checked apart: no rows with tasks on the agenda reads as all done, while
    // an empty agenda asks for a first task. The lower grid has three columns with a recent book
    // and two without, so no gap is left.
    return (
      <>
        <SheetHeader
          title={newDay ? 'روز تازه؛ امروز روی چی کار می‌کنی؟' : 'روی چه کاری تمرکز می‌کنی؟'}
          subtitle={subtitle(props)}
          onClose={onClose}
        />
        <div className="flex min-h-0 flex-col gap-2 overflow-y-auto px-4.5 pb-5">
          <div className="flex min-h-8 items-center gap-1.5 text-[12px]">
            <Icon name="cal" size={16} className="shrink-0 text-mut" />
            <p className="flex min-w-0 flex-1 items-baseline gap-1.5 text-faint">
              <span className="shrink-0 font-extrabold text-[13px] text-ink">برنامهٔ امروز</span>
              {rows.length > 0 && (
                <span className="truncate">{`${toPersianDigits(rows.length)} کار، ${formatMinutesLong(planned)}`}</span>
              )}
            </p>
            <button
              type="button"
              onClick={onOpenPlan}
              className="relative flex shrink-0 items-center gap-0.5 font-extrabold text-brand-text after:absolute after:-inset-x-2 after:-inset-y-3"
            >
              همهٔ برنامه
              <Icon name="fwd" size={14} strokeWidth={2.4} />
            </button>
          </div>
          {rows.length === 0 && (
            <p className="flex gap-2.5 rounded-vm-lg bg-ink/4 p-3.5 text-[12.5px] text-mut leading-relaxed">
              <Icon name="list" size={18} className="mt-0.5 shrink-0 text-faint" />
              {tasks.length ? 'همه انجام شد.' : 'برای امروز هنوز کاری ننوشتی.'} یه کار بنویس تا دقیقه‌هات پای همون ثبت
              بشه، یا از پایین بدون برنامه شروع کن.
            </p>
          )}
          {rows.map(({ task, late, next }) => (
            <TimerTaskRow
              key={task.id}
              task={task}
              late={late}
              current={task.id === currentTaskId}
              next={next}
              starting={starting}
              roundMinutes={roundMinutes}
              onPick={() => onTask(task.id)}
            />
          ))}
          <button
            type="button"
            onClick={onNewTask}
            className="press-98 flex h-12 shrink-0 items-center justify-center gap-2 rounded-vm-lg border-[1.5px] border-line-strong border-dashed font-extrabold text-[13.5px] text-mut"
          >
            <Icon name="plus" size={17} strokeWidth={2.4} />
            <span className="label-middle">کار تازه برای امروز</span>
          </button>
          <h3 className="flex min-h-8 items-center gap-3 pt-2 font-extrabold text-[13px] text-ink after:h-px after:flex-1 after:bg-line">
            بدون برنامه
          </h3>
          <div className={mergeClassNames('grid gap-2', recent ? 'grid-cols-3' : 'grid-cols-2')}>
            {recent && (
              <PickerTile
                title={recent.label}
                sub="کتابی که آخر خوندی"
                lead={<BookCover book={recent.book} w={26} h={36} tiltY={0} tiltX={0} interactive={false} />}
                onClick={recent.onPick}
              />
            )}
            <PickerTile
              title="یه کتاب دیگه"
              sub="زمانش پای همون کتاب"
              lead={<PickerIconTile icon="book" tone="info" />}
              onClick={props.onBook}
            />
            <PickerTile
              title="مطالعهٔ آزاد"
              sub="بدون کار و کتاب"
              lead={<PickerIconTile icon="timer" tone="violet" />}
              active={free}
              onClick={props.onFree}
            />
          </div>
        </div>
      </>
    )
  },
  (_, next) => !next.open,
)
