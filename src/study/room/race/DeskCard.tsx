/*
 * Draws a person's desk as a card: the picture with its badges, a bar, then the name and the time.
 * The seconds and the share come ready from the parent, so the card does no reckoning with the
 * clock. The card itself is a plain div; DeskCover opens the person, and the duel button lies
 * beside it as a sibling, because a button must not contain another. The flags for focusing and
 * being live choose the colours and the shade over the picture.
 */
import { memo } from 'react'
import { ChallengeToDuelButton } from '@/duel/entry/ChallengeToDuelButton'
import { mergeClassNames } from '@/ui/mergeClassNames'
import type { BoardEntry } from '../../data/records/room'
import { CheerStack } from '../cheers/CheerStack'
import { personName, presenceStateLabel } from '../data/roomPeople'
import { AfarinAmountBadge } from '../shared/AfarinAmountBadge'
import { DeskCover } from '../shared/DeskCover'
import { LazyDeskScene } from '../shared/LazyDeskScene'
import { MinutesLabel } from '../shared/MinutesLabel'
import { RankBadge } from './RankBadge'
import css from './race.module.css'
import { StudyTimeBar, shineDelayOf, sweepDelayOf } from './StudyTimeBar'

/**
 * The card is memoised, so it is drawn again when one of these props is no longer the same value
 * or object.
 */
interface DeskCardProps {
  /**
   * Handed to onOpen as it is, so the parent gets back the very object it passed in.
   */
  item: BoardEntry
  /** Today's study time, up to now. The desk isn't given the time itself, which would draw all desks anew. */
  seconds: number
  /** Compares it with the leader's, from 0 to 1. */
  share: number
  /**
   * Shown as an amount on the picture.
   */
  prize: number
  /** True for the student's own desk while nobody else sees it. */
  hidden: boolean
  /**
   * Should stay the same function between draws of the parent. A new one each time would defeat
   * memo and draw all the desks again.
   */
  onOpen: (person: BoardEntry) => void
}

/** One of the many desks below the podium. */
export const DeskCard = memo(function DeskCard({ item, seconds, share, prize, hidden, onOpen }: DeskCardProps) {
  const { is_self: isSelf, rank } = item
  // An activity counts only while the person is here. With activity 'focus' but here false, the
  // bar is quiet and has no sweep.
  const isFocusing = item.here && item.activity === 'focus'
  // Live covers breaks as well, which tells three looks apart: someone focusing gets a green bar,
  // someone on a break a blue one, and anybody else a quiet one. The student's own bar is green in
  // all three.
  const isLive = isFocusing || (item.here && item.activity === 'break')
  const name = personName(item)
  // The topic is preferred to the book. It appears only in the cover's title, after the state,
  // since the card has no line for it. When both labels are empty, the title ends with the state.
  const subject = item.here && (item.topic_label || item.book_label)

  return (
    <div
      data-presence-id={item.presence_id}
      data-self={isSelf ? '' : undefined}
      data-live={isLive ? '' : undefined}
      className={mergeClassNames(
        css.desk,
        'press-98 relative min-w-0 rounded-vm-lg bg-surf inset-ring inset-ring-line',
        isSelf && 'bg-brand-quiet inset-ring-[1.5px] inset-ring-brand-mark',
      )}
    >
      <div className="relative overflow-hidden rounded-t-vm-lg">
        <LazyDeskScene avatar={item.avatar} activity={item.activity} spread={30} className="peer" />
        {!isLive && !isSelf && <span className="absolute inset-0 bg-[#070A0E]/30 peer-data-empty:bg-transparent" />}
        <RankBadge rank={rank} isBright={isSelf} className="absolute start-1 top-1" />
        <span className="absolute end-1 top-1 flex">
          <CheerStack
            cheers={item.cheers}
            size={14}
            tone="inline"
            ground="var(--vm-surf)"
            shineDelaySeconds={shineDelayOf(rank)}
          />
        </span>
        <span className="absolute start-1 bottom-1 flex items-center gap-1">
          {hidden && (
            <span className="rounded-full bg-[#10151C]/72 px-1.5 py-0.5 font-bold text-[10.5px] text-white">پنهان</span>
          )}
          <AfarinAmountBadge amount={prize} size="sm" onImage />
        </span>
      </div>
      <StudyTimeBar
        fill={share}
        tone={isFocusing || isSelf ? 'green' : isLive ? 'blue' : 'quiet'}
        sweepDelay={isFocusing ? sweepDelayOf(rank) : undefined}
        className="h-0.75"
      />
      <div className="flex items-center gap-1 px-2 py-1.5">
        <div className="min-w-0 flex-1">
          <p
            className={mergeClassNames(
              'truncate font-bold text-[12px]',
              isLive || isSelf ? 'text-ink' : 'text-mut',
              // Leaves room for the duel button.
              !isSelf && 'pe-9',
            )}
          >
            {name}
          </p>
          <MinutesLabel
            seconds={seconds}
            className={mergeClassNames(
              'text-[12px]',
              isFocusing || isSelf ? 'text-brand-text' : isLive ? 'text-ink' : 'text-mut',
            )}
          />
        </div>
      </div>
      <DeskCover
        label={`میز ${name}`}
        title={`${name}: ${presenceStateLabel(item)}${subject ? ` • ${subject}` : ''}`}
        onOpen={() => onOpen(item)}
      />
      {!isSelf && (
        <ChallengeToDuelButton
          round
          presenceId={item.presence_id}
          firstName={item.first_name}
          avatar={item.avatar}
          className="absolute end-1 bottom-6 bg-surf inset-ring inset-ring-line"
        />
      )}
    </div>
  )
})
