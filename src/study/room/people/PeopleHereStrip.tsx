import { studyTimeValue } from '@/core/format/durations'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { SectionHeading } from '@/ui/surfaces/SectionHeading'
import type { BoardEntry } from '../../data/records/room'
import { presenceStateColor, todaySecondsNow } from '../data/roomPeople'
import { LazyDeskScene } from '../shared/LazyDeskScene'
import { rowButtonProps } from '../shared/rowButtonProps'

export interface PeopleHereProps {
  /** The others who are studying now, in the board's order. */
  items: readonly BoardEntry[]
  /** How many they are in all. */
  here: number
  serverTime: string
  now: number
  onOpen: (person: BoardEntry) => void
}

/** The desks of the first four. */
export function PeopleHereStrip({
  items,
  here,
  serverTime,
  now,
  onOpen,
  onAll,
}: PeopleHereProps & { onAll?: () => void }) {
  if (items.length === 0) return null
  const count = toPersianDigits(here)
  return (
    <section aria-label="الان کنارت" className="flex flex-col gap-2.5">
      <div className="flex items-center gap-2">
        <div className="min-w-0 flex-1">
          <SectionHeading>الان کنارت</SectionHeading>
        </div>
        {onAll ? (
          <button
            type="button"
            onClick={onAll}
            className="-my-2 flex shrink-0 items-center gap-1 py-2 font-extrabold text-[12.5px] text-brand-text"
          >
            همه • {count} نفر
            <Icon name="chev" size={12} strokeWidth={2.6} className="rotate-90" />
          </button>
        ) : (
          <span className="shrink-0 text-[12px] text-faint">{count} نفر سر میز</span>
        )}
      </div>
      <div className="grid grid-cols-4 gap-2">
        {items.slice(0, 4).map(person => (
          <div
            key={person.presence_id}
            {...rowButtonProps(() => onOpen(person), `میز ${person.first_name}`, person.presence_id)}
            className="press-96 min-w-0 text-center"
          >
            <span className="relative block overflow-hidden rounded-vm-md">
              <LazyDeskScene avatar={person.avatar} activity={person.activity} />
              <span
                aria-hidden
                className="absolute top-1.5 right-1.5 size-2 rounded-full ring-2 ring-black/35"
                style={{ background: presenceStateColor(person) }}
              />
            </span>
            <span className="mt-1.5 block truncate font-bold text-[12px] text-ink">{person.first_name}</span>
            <PersonLine person={person} seconds={todaySecondsNow(person, serverTime, now)} />
          </div>
        ))}
      </div>
    </section>
  )
}

function PersonLine({ person: { activity }, seconds }: { person: BoardEntry; seconds: number }) {
  if (activity === 'break') return <span className="block text-[11px] text-info">استراحت</span>
  if (activity === 'paused') return <span className="block text-[11px] text-faint">مکث</span>
  const { value, unit } = studyTimeValue(seconds)
  return (
    <span className="block truncate text-[11px] text-faint">
      {value} {unit}
    </span>
  )
}
