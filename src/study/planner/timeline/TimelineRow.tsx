/*
 * Draws the rows of the timeline: a task with its times, the current time, and a free gap. All of
 * them go through `RailItem`, which gives each row its piece of the rail and a place for a dot.
 * The task row takes its colours from its state and leaves the card itself to `children`. Taps are
 * passed to the caller.
 */
import type { ReactNode } from 'react'
import { formatMinutesLong } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Badge } from '@/ui/surfaces/Badge'
import { timelineChips } from '../plannerChoices'
import type { SlotState } from './buildTimeline'

// These rows are the items of one list. Its rail runs from the dot of the first item to that of the last.

const glow = 'size-3 bg-brand-mark ring-4 ring-brand-mark/25'

/**
 * Typed by `SlotState`, so a new state doesn't compile until it has a look here. The done dot is
 * larger than the others because it has to hold a check mark.
 */
const stateLooks: Record<SlotState, { dot: string; time: string }> = {
  done: { dot: 'size-4 bg-brand text-on-brand', time: 'text-faint' },
  active: { dot: glow, time: 'text-brand-text' },
  missed: { dot: 'size-3 bg-bg inset-ring-2 inset-ring-ember', time: 'text-ember-text' },
  next: { dot: 'size-3 bg-bg inset-ring-2 inset-ring-line-strong', time: 'text-ink' },
}

/**
 * The dot's box starts 8px down and is 16px high, so its centre lies at 16px. That is why the rail
 * of the first row starts at `top-4` and that of the last is `h-4` long. Sideways, a 2px line
 * starting at 7px runs through the centre of the same box. A change to the size of the box must
 * move these values too. A lone row has nothing to connect and hides its rail.
 */
function RailItem({ dot, dashed, children }: { dot?: ReactNode; dashed?: boolean; children: ReactNode }) {
  return (
    <li className="group/row relative ps-6.5 pb-2 last:pb-0">
      <span
        className={mergeClassNames(
          'absolute inset-y-0 start-1.75 border-line-strong border-s-2 group-first/row:top-4 group-last/row:h-4 group-only/row:hidden',
          dashed && 'border-dashed',
        )}
      />
      <span className="absolute start-0 top-2 grid size-4 place-items-center">{dot}</span>
      {children}
    </li>
  )
}

interface TimelineRowProps {
  state: SlotState
  /** The start and the end are clock texts. */
  start: string
  end: string
  /** Makes the line of times a button with the spoken name `timeLabel`. */
  onTime?: () => void
  /**
   * Used only together with `onTime`. It replaces the visible text for screen readers, so it has
   * to contain the start time itself.
   */
  timeLabel?: string
  children: ReactNode
}

export function TimelineRow({ state, start, end, onTime, timeLabel, children }: TimelineRowProps) {
  const look = stateLooks[state]
  // Shared by the button and the plain paragraph, so that a row has the same height whether or not
  // its time can be changed.
  const lineLook = 'flex h-8 items-center gap-1.5 text-[11.5px] text-faint'
  // `done` and `next` get no badge, as the dot and the colour of the start time already set them
  // apart.
  const times = (
    <>
      <span className={mergeClassNames('font-black text-[14px]', look.time)}>{toPersianDigits(start)}</span>
      {`تا ${toPersianDigits(end)}`}
      {state === 'active' && <Badge tone="brand">{timelineChips.active}</Badge>}
      {state === 'missed' && <Badge tone="ember">{timelineChips.missed}</Badge>}
    </>
  )
  return (
    <RailItem
      dot={
        <span className={mergeClassNames('grid place-items-center rounded-full', look.dot)}>
          {state === 'done' && <Icon name="check" size={10} strokeWidth={3.6} />}
        </span>
      }
    >
      {onTime ? (
        <button type="button" aria-label={timeLabel} onClick={onTime} className={lineLook}>
          {times}
          <Icon name="edit" size={12} />
        </button>
      ) : (
        <p className={lineLook}>{times}</p>
      )}
      {children}
    </RailItem>
  )
}

export function NowRow({ time }: { time: string }) {
  // The same text is shown and spoken. The `img` role makes the row one item with this name, and
  // the fading line isn't announced.
  const text = `الان ${toPersianDigits(time)}`
  return (
    <RailItem dot={<span className={mergeClassNames('rounded-full', glow)} />}>
      <p role="img" aria-label={text} className="flex h-8 items-center gap-2 text-brand-text">
        <span className="font-black text-[12.5px]">{text}</span>
        <span className="h-px w-24 bg-linear-to-l from-brand-mark to-transparent" />
      </p>
    </RailItem>
  )
}

/**
 * The row knows just the length of the gap. Where it begins is held by the caller's `onAdd`. It
 * passes no dot, and its part of the rail is dashed to show that nothing is planned there.
 */
export const GapRow = ({ minutes, onAdd }: { minutes: number; onAdd: () => void }) => (
  <RailItem dashed>
    <button
      type="button"
      onClick={onAdd}
      className="press-98 flex h-10 w-full items-center gap-1 rounded-vm-md border border-line-strong border-dashed px-3 text-[12px] text-mut"
    >
      <span className="flex-1 truncate text-start">{`${formatMinutesLong(minutes)} وقت آزاد`}</span>
      <Icon name="plus" size={13} strokeWidth={2.6} className="text-brand-text" />
      <span className="font-extrabold text-brand-text">یه کار بذار</span>
    </button>
  </RailItem>
)
