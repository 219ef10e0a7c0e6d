/*
 * Shows the timed tasks of one day as an hour map and as a list with free gaps and the current
 * time between them. `buildTimeline` turns the tasks into ordered entries, the map gets just the
 * task entries, and each entry becomes a row by its kind. The minute drives it all: on today's
 * timeline its change renders everything again, so states, gaps and the now row move along. Taps
 * on a time or a gap go to the planner context.
 */
import { useSyncExternalStore } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { subscribeMinuteChange } from '@/core/time/boundaries'
import { useScreenActive } from '@/ui/env/screenActive'
import { Icon } from '@/ui/icons/Icon'
import type { StudyTask } from '../../data/records/tasks'
import { usePlanner } from '../plannerContext'
import { formatClockMinutes, minutesOfDay, tehranMinutesNow } from '../plannerTime'
import { TaskCard } from '../task/TaskCard'
import { ListHeading } from '../task/TaskList'
import { buildTimeline, type TimelineEntry } from './buildTimeline'
import { HourMap } from './HourMap'
import { GapRow, NowRow, TimelineRow } from './TimelineRow'

interface DayTimelineProps {
  day: string
  today: string
  /** The day's tasks that have a start time. */
  tasks: readonly StudyTask[]
  roundMinutes: number
}

/**
 * Subscribes to nothing. It stands outside the component because `useSyncExternalStore` subscribes
 * again whenever it gets a new function.
 */
const never = () => () => {}

/** Returns the current minute for today, and null for any other day. */
function useMinuteNow(isToday: boolean) {
  // A screen that isn't active stops listening to the minute. The value is still read on each
  // render, so the render that makes the screen active again brings the time up to date.
  const isActive = useScreenActive()
  return useSyncExternalStore(isToday && isActive ? subscribeMinuteChange : never, () =>
    isToday ? tehranMinutesNow() : null,
  )
}

export function DayTimeline({ day, today, tasks, roundMinutes }: DayTimelineProps) {
  const now = useMinuteNow(day === today)
  // No slot ends after `minutesOfDay`, so passing that value for a past day turns its unfinished
  // tasks into missed ones. A later day passes null, and its unfinished tasks are all `next`.
  const entries = buildTimeline(tasks, roundMinutes, day < today ? minutesOfDay : now)
  const slots = entries.filter(entry => entry.kind === 'task')
  // Missed tasks aren't counted here, though the heading's count includes them. The text is shown
  // for today alone, as `now` is null on other days.
  const left = slots.filter(({ state }) => state === 'next' || state === 'active').length
  return (
    <section aria-label="با ساعت" className="flex flex-col gap-2">
      <div className="flex items-center px-1">
        <Icon name="clock" size={15} className="text-brand-text" />
        <ListHeading title="با ساعت" count={slots.length} />
        {now !== null && (
          <p className="ms-auto text-[11.5px] text-mut">
            {left ? `${toPersianDigits(left)} کار تا آخر شب` : 'کارهای ساعت‌دار امروز تموم شد'}
          </p>
        )}
      </div>
      <HourMap slots={slots} now={now} />
      <ol>
        {entries.map(entry => (
          <EntryRow key={keyOf(entry)} day={day} entry={entry} />
        ))}
      </ol>
    </section>
  )
}

/**
 * A gap is known by its end, which is the start of the task after it. No two gaps share one,
 * because the busy time moves past that start. There is at most one now row, so a fixed key is
 * enough.
 */
function keyOf(entry: TimelineEntry) {
  if (entry.kind === 'task') return entry.task.id
  return entry.kind === 'gap' ? entry.to : 'now'
}

function EntryRow({ day, entry }: { day: string; entry: TimelineEntry }) {
  const { openEditor, openTime } = usePlanner()

  // A gap can begin at the current minute, which is rarely a round time. It is rounded up and not
  // down, so that the suggested time isn't before the gap: 607 becomes 610, which is ten past ten.
  function addAt(minute: number) {
    trackEvent('planner_gap_add')
    openEditor({ prefill: { day, time: formatClockMinutes(5 * Math.ceil(minute / 5)) } })
  }

  if (entry.kind === 'now') return <NowRow time={formatClockMinutes(entry.at)} />
  if (entry.kind === 'gap') return <GapRow minutes={entry.to - entry.from} onAdd={() => addAt(entry.from)} />
  const { task, state } = entry
  const start = formatClockMinutes(entry.start)
  return (
    <TimelineRow
      state={state}
      start={start}
      end={formatClockMinutes(entry.end)}
      timeLabel={`ساعت ${task.title}: ${toPersianDigits(start)}، عوض کردن`}
      onTime={() => openTime(task)}
    >
      <TaskCard task={task} hideTime />
    </TimelineRow>
  )
}
