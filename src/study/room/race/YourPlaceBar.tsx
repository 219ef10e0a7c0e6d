/*
 * Draws a floating pill with two buttons: the wide one carries the portrait, rank, time and gap
 * and calls onJump, the round one calls onFocus. It keeps no state, so the parent decides through
 * its props when the pill shows and which way the arrow points. A hidden pill stays mounted:
 * data-shown changes for the style sheet, while inert and aria-hidden keep its buttons out of
 * reach of the keyboard and of screen readers.
 */
import type { AvatarConfig } from '@/avatar/data/avatar'
import { AvatarPortrait } from '@/avatar/scene/AvatarPortrait'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { MinutesLabel } from '../shared/MinutesLabel'
import { RankBadge } from './RankBadge'
import css from './race.module.css'

interface YourPlaceBarProps {
  avatar: AvatarConfig
  /**
   * Null while the student has no rank. The jump button is then disabled, the badge is left out
   * and the label says "today" in place of the rank.
   */
  rank: number | null
  seconds: number
  /** Says how far the next rank is. */
  gap: string | null
  shown: boolean
  /** Where the student's own desk is while it can't be seen. */
  toward: 'up' | 'down' | null
  onJump: () => void
  onFocus: () => void
}

/** Floats at the foot of the room, and keeps the student's own place in view. */
export function YourPlaceBar({ avatar, rank, seconds, gap, shown, toward, onJump, onFocus }: YourPlaceBarProps) {
  // Stays null without a rank, so that the label can fall back through ?? and the aria-label is
  // left undefined instead of naming a rank that doesn't exist.
  const rankText = rank && `رتبهٔ ${toPersianDigits(rank)}`
  return (
    <div
      data-shown={shown}
      aria-hidden={!shown}
      inert={!shown}
      className={mergeClassNames(
        css.placeBar,
        'flex items-center gap-2 rounded-full bg-raised p-1.5 shadow-vm-float inset-ring inset-ring-line-strong',
      )}
    >
      <button
        type="button"
        disabled={!rank}
        aria-label={rankText ? `برو به جای تو، ${rankText}` : undefined}
        onClick={onJump}
        className="press-98 flex min-w-0 flex-1 items-center gap-2.5 rounded-full text-start"
      >
        <span className="relative shrink-0">
          <AvatarPortrait config={avatar} size={46} animated={false} className="rounded-full ring-2 ring-brand-mark" />
          {rank && <RankBadge rank={rank} isBright className="absolute -end-1 -bottom-1" />}
        </span>
        <span className="min-w-0 flex-1">
          <span className="flex items-center gap-1.5 font-bold text-[13px] text-ink">
            {rankText ?? 'امروز'} • <MinutesLabel seconds={seconds} />
            {toward && (
              <Icon name="chev" size={14} className={mergeClassNames('text-mut', toward === 'up' && 'rotate-180')} />
            )}
          </span>
          {gap && <span className="block truncate text-[11.5px] text-mut">{gap}</span>}
        </span>
      </button>
      <button
        type="button"
        onClick={onFocus}
        className="press-92 grid size-13 shrink-0 place-items-center content-center rounded-full bg-grad-brand font-extrabold text-[10.5px] text-on-brand"
      >
        <Icon name="leaf" size={18} />
        تمرکز
      </button>
    </div>
  )
}
