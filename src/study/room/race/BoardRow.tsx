/*
 * Draws a person's picture, name, value, state and bar in one row, from its props alone. The study
 * time is worked out from the entry, the server's time and now; points, where given, take its
 * place in both the text and the bar. Two flags, for focusing and for being active, then steer the
 * colours, the dot and the bar, while the student's own row stays bright even when they are away.
 * The duel button is left out for the student and for anonymous people.
 */
import { memo } from 'react'
import { ChallengeToDuelButton } from '@/duel/entry/ChallengeToDuelButton'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { BoardEntry, LeagueEntry } from '../../data/records/room'
import { CheerStack } from '../cheers/CheerStack'
import { personName, presenceStateLabel, todaySecondsNow } from '../data/roomPeople'
import { AfarinAmountBadge } from '../shared/AfarinAmountBadge'
import { AfarinLabel } from '../shared/AfarinLabel'
import { LazyDeskScene } from '../shared/LazyDeskScene'
import { MinutesLabel } from '../shared/MinutesLabel'
import { StateDot } from '../shared/StateDot'
import { RankBadge } from './RankBadge'
import { StudyTimeBar, shineDelayOf, sweepDelayOf, timeShare } from './StudyTimeBar'

/**
 * Points and leader must be in the same unit, since the bar compares the one with the other: a row
 * with 300 points needs the leader's points, not their seconds.
 */
interface BoardRowProps {
  item: BoardEntry | LeagueEntry
  serverTime: string
  /**
   * A new value gets past memo and draws the row again, because the seconds depend on it.
   */
  now: number
  /** What the leader has: study time, or points where the row shows points. */
  leader: number
  /**
   * Falls back to 0 when the board hands out nothing.
   */
  prize?: number
  /** Shown in place of the study time. */
  points?: number
}

/** One person of a group's or a league's board, as a wide row. */
export const BoardRow = memo(function BoardRow({ item, serverTime, now, leader, prize = 0, points }: BoardRowProps) {
  const { is_self: isSelf, here, activity, rank } = item
  // A league mate who hides from the room must not be found out through a duel, which shows name and look.
  const isAnonymous = 'anonymous' in item && item.anonymous
  // Still worked out when points are shown, but then neither the text nor the bar uses it. Points
  // of 0 count as given, since only undefined brings the time back.
  const seconds = todaySecondsNow(item, serverTime, now)
  // The activity alone isn't enough: someone with activity 'focus' who isn't here gets the quiet
  // look, without dot or sweep.
  const isFocusing = here && activity === 'focus'
  const isActive = isFocusing || (here && activity === 'break')
  // The topic goes before the book, and an empty label falls through to the next. If nothing is
  // left, the state stands alone without the bullet.
  const subject = here && (item.topic_label || item.book_label)
  // The order matters: the student's own value keeps the brand's colour even while they are
  // active.
  const valueLook = isSelf ? 'text-brand-text' : isActive ? 'text-ink' : 'text-mut'

  return (
    <div
      data-self={isSelf ? '' : undefined}
      data-live={isActive ? '' : undefined}
      className={mergeClassNames(
        'flex items-center gap-3 rounded-vm-lg bg-surf p-2 inset-ring inset-ring-line',
        isSelf && 'bg-brand/9 inset-ring-brand-text',
      )}
    >
      <div className="relative w-24 shrink-0 overflow-hidden rounded-vm-md">
        <LazyDeskScene
          avatar={item.avatar}
          activity={activity}
          className={mergeClassNames(!isActive && !isSelf && 'opacity-60')}
        />
        <RankBadge rank={rank} isBright={isSelf} className="absolute start-1 top-1" />
      </div>
      <div className="flex min-w-0 flex-1 flex-col gap-1.5">
        <div className="flex items-center gap-1.5">
          {isActive && <StateDot person={item} />}
          <span
            className={mergeClassNames(
              'truncate font-bold text-[13.5px]',
              isActive || isSelf ? 'text-ink' : 'text-mut',
            )}
          >
            {personName(item)}
          </span>
          <AfarinAmountBadge amount={prize} size="sm" />
          <span className="ms-auto shrink-0 text-[13px]">
            {points === undefined ? (
              <MinutesLabel seconds={seconds} className={valueLook} />
            ) : (
              <AfarinLabel value={points} className={valueLook} />
            )}
          </span>
        </div>
        <div className="flex min-w-0 items-center gap-1.5 text-[11.5px] text-faint">
          <CheerStack
            cheers={item.cheers}
            size={17}
            tone="inline"
            ground="var(--vm-surf)"
            shineDelaySeconds={shineDelayOf(rank)}
          />
          <span className="truncate">
            {presenceStateLabel(item)}
            {subject && ` • ${subject}`}
          </span>
        </div>
        <StudyTimeBar
          fill={timeShare(points ?? seconds, leader)}
          tone={isFocusing || isSelf ? 'green' : 'quiet'}
          sweepDelay={isFocusing ? sweepDelayOf(rank) : undefined}
          className={mergeClassNames('rounded-full', isFocusing ? 'h-1' : 'h-0.75')}
        />
      </div>
      {!isSelf && !isAnonymous && (
        <ChallengeToDuelButton round presenceId={item.presence_id} firstName={item.first_name} avatar={item.avatar} />
      )}
    </div>
  )
})
