/*
 * Draws a small map of the day with one bar for each timed task, a line for the current time and
 * hour labels below. `hourMapLanes` spreads overlapping tasks over several lanes and relies on
 * slots ordered by start. Bars, line and labels share the same `from`, so they must change
 * together to stay aligned.
 */
import { pad2Persian, toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { Badge } from '@/ui/surfaces/Badge'
import { dayProgress, formatClockMinutes, minutesOfDay, sixOClock, startsBeforeSix } from '../plannerTime'
import { useSubjectColor } from '../subjectColors'
import { hourMapLanes, type SlotState, type TimelineSlot } from './buildTimeline'

/**
 * The number of steps between labels, so there is one label more than this.
 */
const labelSteps = 6
/**
 * States without an entry here, `done` and `next`, fall back to the colour of the task's subject.
 * A done bar is also faded.
 */
const stateColors: Partial<Record<SlotState, string>> = { active: 'var(--vm-brand-mark)', missed: 'var(--vm-ember)' }

const percent = (share: number) => `${100 * share}%`

/** Draws the timed tasks as bars on a scale of the day. The list under it says the same to screen readers. */
export function HourMap({ slots, now }: { slots: TimelineSlot[]; now: number | null }) {
  // The scale skips the night unless a task starts in it. A current time before `from` then gets
  // no line, though the badge still tells it.
  const from = slots.some(startsBeforeSix) ? 0 : sixOClock
  // From six o'clock the labels are 180 minutes apart: 6, 9, 12 and so on. From midnight they are
  // 240 apart: 0, 4, 8. The last one is the end of the day, which the remainder by `minutesOfDay`
  // turns into 0 instead of 24.
  const hours = Array.from({ length: labelSteps + 1 }, (_, step) => from + ((minutesOfDay - from) * step) / labelSteps)
  return (
    <div aria-hidden className="rounded-vm-lg bg-surf px-3.5 py-2.5 inset-ring inset-ring-line">
      <div className="flex h-5.5 items-center gap-1.5 font-bold text-[11.5px] text-mut">
        <Icon name="clock" size={13} />
        <span className="flex-1">نقشهٔ ساعت‌ها</span>
        {now !== null && <Badge tone="brand">{`الان ${toPersianDigits(formatClockMinutes(now))}`}</Badge>}
      </div>
      <div className="relative mt-2.5 mb-1.5 flex flex-col gap-1">
        {hourMapLanes(slots).map((lane, index) => (
          <div key={index} className="relative h-2 rounded-full bg-ink/7">
            {lane.map(slot => (
              <HourMapSlot key={slot.task.id} slot={slot} from={from} />
            ))}
          </div>
        ))}
        {now !== null && now >= from && (
          <span
            className="absolute -inset-y-1 -ms-px w-0.5 rounded-full bg-ink"
            style={{ insetInlineStart: percent(dayProgress(now, from)) }}
          />
        )}
      </div>
      {/* The labels have no width of their own, so that they are spaced evenly whatever their digits. */}
      <div className="flex justify-between text-[10px] text-faint">
        {hours.map(minute => (
          <span key={minute} className="flex w-0 justify-center first:justify-start last:justify-end">
            {pad2Persian((minute % minutesOfDay) / 60)}
          </span>
        ))}
      </div>
    </div>
  )
}

/**
 * The width is the difference of two positions on the same scale, so a bar ends where its end time
 * lies. The minimum width keeps a very short task visible. `insetInlineStart` follows the text
 * direction, so the map runs from right to left in a right-to-left page.
 */
function HourMapSlot({ slot: { task, start, end, state }, from }: { slot: TimelineSlot; from: number }) {
  const { color } = useSubjectColor(task.title, task.book_label)
  return (
    <span
      className="absolute inset-y-0 min-w-1.5 rounded-full"
      style={{
        insetInlineStart: percent(dayProgress(start, from)),
        width: percent(dayProgress(end, from) - dayProgress(start, from)),
        background: stateColors[state] ?? color,
        opacity: state === 'done' ? 0.45 : 1,
      }}
    />
  )
}
