/*
 * Draws one choice as a button: picture, name, a line below, a corner mark and a ring. The caller
 * works out `state`, and from it follow the ring, the mark and what a screen reader is told. The
 * card itself neither changes state nor refuses a tap.
 */
import type { ReactNode } from 'react'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Badge } from '@/ui/surfaces/Badge'

/** `basket` is chosen without being owned; `gift` can be had only as a gift. */
type CardState = 'off' | 'on' | 'basket' | 'gift'

interface ItemOptionCardProps {
  name: string
  /** The whole name for screen readers. */
  label: string
  art: ReactNode
  /** The line under the name. */
  meta: ReactNode
  /**
   * Exactly one state holds at a time, and `gift` leaves no room for being chosen: such a card is
   * never announced as pressed.
   */
  state: CardState
  /** What a tap on a card that is off does with the room. */
  action?: 'add' | 'swap'
  /**
   * Brings up the badge for new things, which gives way once the card is chosen.
   */
  fresh?: boolean
  className?: string
  /**
   * Also called for a `gift` card, since `aria-disabled` only announces the state and doesn't
   * block clicks. The caller has to ignore that tap, as `ItemOptionStrip` does.
   */
  onClick: () => void
}

/**
 * Drawn on a layer of its own above the picture, which would otherwise cover an inset ring. That
 * layer takes no pointer events, so taps still reach the button.
 */
const rings: Record<CardState, string> = {
  off: 'inset-ring inset-ring-line',
  gift: 'inset-ring inset-ring-line',
  on: 'inset-ring-2 inset-ring-brand-text',
  basket: 'inset-ring-2 inset-ring-gold',
}

/**
 * `off` is left out because its mark depends on `action`, not on the state alone.
 */
const marks: Record<Exclude<CardState, 'off'>, { icon: IconName; look: string }> = {
  on: { icon: 'check', look: 'bg-brand text-on-brand' },
  basket: { icon: 'check', look: 'bg-gold text-on-brand' },
  gift: { icon: 'lock', look: 'bg-black/55 text-white' },
}
const actions = { add: 'plus', swap: 'swap' } as const

/** A thing that the student can choose, with its picture. */
export function ItemOptionCard({
  name,
  label,
  art,
  meta,
  state,
  action,
  fresh,
  className,
  onClick,
}: ItemOptionCardProps) {
  // Both states count as pressed, whether the item is owned or still to be paid for.
  // `ItemOptionStrip` finds the card to scroll to by this `aria-pressed` value.
  const isChosen = state === 'on' || state === 'basket'
  // An `off` card without an `action` gets no mark at all. In the other states `action` is
  // ignored, so a chosen card shows the check even if `swap` was passed.
  const mark = state === 'off' ? action && { icon: actions[action], look: 'bg-black/55 text-white' } : marks[state]
  return (
    <button
      type="button"
      aria-label={label}
      aria-pressed={isChosen}
      aria-disabled={state === 'gift' || undefined}
      onClick={onClick}
      className={mergeClassNames(
        'press-98 relative flex min-w-0 flex-col overflow-hidden rounded-vm-lg bg-surf text-start',
        className,
      )}
    >
      <span className="relative block w-full">
        {art}
        {mark && (
          <span
            className={mergeClassNames(
              'absolute top-1.5 left-1.5 grid size-6 place-items-center rounded-full',
              mark.look,
            )}
          >
            <Icon name={mark.icon} size={13} strokeWidth={3} />
          </span>
        )}
        {fresh && !isChosen && (
          <Badge tone="info" className="absolute top-1.5 right-1.5">
            تازه
          </Badge>
        )}
      </span>
      <span className="flex w-full flex-col px-1.5 pt-1.5 pb-2">
        <span className="truncate font-bold text-[12px] text-ink">{name}</span>
        <span className="flex h-4 items-center font-bold text-[11px]">{meta}</span>
      </span>
      <span className={mergeClassNames('pointer-events-none absolute inset-0 rounded-[inherit]', rings[state])} />
    </button>
  )
}
