/*
 * Draws one seat of a podium, either with the person on it or, without an item, as an empty place
 * with its number. Time and points are worked out first, and from them whether the prize is still
 * out of reach; points, where pointsOf is given, stand in for the time in both the comparison and
 * the label. The crown and the bright look go by the place, while the badge shows the person's own
 * rank, so two people who share rank 1 don't both wear the crown.
 */
import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { BoardEntry } from '../../data/records/room'
import { CheerStack } from '../cheers/CheerStack'
import { personName, todaySecondsNow } from '../data/roomPeople'
import { AfarinAmountBadge } from '../shared/AfarinAmountBadge'
import { AfarinLabel } from '../shared/AfarinLabel'
import { LazyDeskScene } from '../shared/LazyDeskScene'
import { MinutesLabel } from '../shared/MinutesLabel'
import { rowButtonProps } from '../shared/rowButtonProps'
import { StateDot } from '../shared/StateDot'
import { CrownArt } from './CrownArt'
import { RankBadge } from './RankBadge'
import css from './race.module.css'

/**
 * Generic, so that onOpen and pointsOf receive the caller's own kind of entry and not just a
 * BoardEntry.
 */
interface PodiumSeatProps<Entry extends BoardEntry> {
  item: Entry | undefined
  /** Counted from 0. */
  place: number
  prize: number
  /**
   * Compared with the points instead of the seconds when pointsOf is given, so it must then be a
   * score.
   */
  minSeconds: number
  serverTime: string
  now: number
  /**
   * Without it the seat can't be pressed.
   */
  onOpen?: (person: Entry) => void
  pointsOf?: (person: Entry) => number
}

export function PodiumSeat<Entry extends BoardEntry>(props: PodiumSeatProps<Entry>) {
  const { item, place, prize, minSeconds, serverTime, now, onOpen, pointsOf } = props
  const isFirst = place === 0
  const seconds = item ? todaySecondsNow(item, serverTime, now) : 0
  // Undefined for an empty seat and also without pointsOf; the label then falls back to the time.
  // A score of 0 is still a score.
  const points = item && pointsOf?.(item)
  // Dims the prize. With minSeconds at 1500, a person at 1499 has it dimmed and one at exactly
  // 1500 doesn't. An empty seat dims it whatever the minimum is.
  const isPrizeFar = !item || (points ?? seconds) < minSeconds
  const name = item ? personName(item) : 'جای خالی'
  const valueLook = isFirst ? 'text-brand-text' : 'text-ink'
  // Undefined unless there is both a person and a handler, so an empty seat never gets the pressed
  // look.
  const opens = item && onOpen && (() => onOpen(item))

  return (
    <div
      {...rowButtonProps(opens, `میز ${name}`, item?.presence_id)}
      data-self={item?.is_self ? '' : undefined}
      className={mergeClassNames('relative min-w-0 rounded-vm-lg', opens && 'press-98')}
    >
      {isFirst && (
        <span className="mb-0.5 flex justify-center">
          <span className={css.crown}>
            <CrownArt size={40} />
          </span>
        </span>
      )}
      <div
        className={mergeClassNames(
          'relative overflow-hidden rounded-vm-lg ring-1 ring-line-strong',
          isFirst && item && 'shadow-vm-brand ring-2 ring-brand-mark',
        )}
      >
        {item ? (
          <LazyDeskScene avatar={item.avatar} activity={item.activity} />
        ) : (
          <span
            className={mergeClassNames(
              'grid aspect-6/5 w-full place-items-center font-black text-[26px] text-faint',
              css.emptySeat,
            )}
          >
            {toPersianDigits(place + 1)}
          </span>
        )}
        {item && <RankBadge rank={item.rank} isBright={isFirst} className="absolute start-1 top-1" />}
        {item && (
          <span className="absolute start-1 bottom-1 flex">
            <CheerStack cheers={item.cheers} size={17} max={2} shineDelaySeconds={1.4 * place} />
          </span>
        )}
        <span className="absolute end-1 top-1">
          <AfarinAmountBadge amount={prize} size="sm" onImage dim={isPrizeFar} />
        </span>
      </div>
      <div className="mt-1.5 text-center">
        <p className="flex items-center justify-center gap-1">
          {item?.here && <StateDot person={item} />}
          <span className={mergeClassNames('truncate font-bold text-[12.5px]', item ? 'text-ink' : 'text-faint')}>
            {name}
          </span>
        </p>
        {!item && <p className="truncate text-[11px] text-faint">منتظر توئه</p>}
        {item && points !== undefined && <AfarinLabel value={points} className={valueLook} />}
        {item && points === undefined && <MinutesLabel seconds={seconds} className={valueLook} />}
      </div>
    </div>
  )
}
