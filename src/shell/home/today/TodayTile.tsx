/*
 * Draws the one tile of the today card: a mark at the start, a title and a line in the middle, and
 * an end piece that depends on the kind. Loading is dealt with first, so the helpers below accept
 * only the remaining kinds. The same content is then wrapped either in a button or in a plain
 * status box, depending on whether a press would lead anywhere.
 */
import type { ReactNode } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { CompetitionBadge } from '@/ui/marks/CompetitionBadge'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { TodayTileSkeleton } from './TodayCardSkeleton'
import css from './todayTile.module.css'
import type { TodayTile as Tile } from './todayView'

export function TodayTile({ tile, onPress }: { tile: Tile; onPress: () => void }) {
  if (tile.kind === 'loading') return <TodayTileSkeleton />
  // A tile is a button only if there is something to open. A challenge with a null `cta` is still
  // being prepared and 'tomorrow' has nothing left to do, so both become a status box and
  // `onPress` is never called for them.
  const isButton = tile.kind === 'focus' || tile.kind === 'result' || (tile.kind === 'challenge' && tile.cta !== null)
  // The kind doubles as a class name, so a renamed kind needs the same change in the stylesheet.
  const look = mergeClassNames(css.tile, css[tile.kind])
  const content = (
    <>
      <TileMark kind={tile.kind} />
      <span className="min-w-0 flex-1">
        <span
          className={mergeClassNames(
            'block truncate font-black text-[14px] text-ink',
            tile.kind === 'tomorrow' && 'text-[14.5px] text-brand-text',
          )}
        >
          {tile.title}
        </span>
        <span className="line-clamp-2 text-balance text-[12px] text-mut leading-normal">{tile.line}</span>
      </span>
      <TileEnd tile={tile} />
    </>
  )
  // The status role makes this a live region, so a screen reader can announce the text when it
  // changes without the student moving to it.
  if (!isButton) {
    return (
      <div role="status" className={look}>
        {content}
      </div>
    )
  }
  return (
    <button type="button" onClick={onPress} className={mergeClassNames(look, 'press-98')}>
      {content}
    </button>
  )
}

/**
 * A challenge and its result share the badge, so the tile keeps its mark when the challenge is
 * finished.
 */
function TileMark({ kind }: { kind: Exclude<Tile['kind'], 'loading'> }) {
  if (kind === 'focus') return <BrandMark icon="timer" />
  if (kind === 'tomorrow') return <BrandMark icon="check" />
  return <CompetitionBadge name="challenge" size={40} />
}

const BrandMark = ({ icon }: { icon: IconName }) => (
  <span className="grid size-10 shrink-0 place-items-center rounded-full bg-grad-brand text-on-brand shadow-vm-brand">
    <Icon name={icon} size={20} strokeWidth={2.6} />
  </span>
)

/**
 * The switch has no default because its cases cover every kind but 'loading', which the type
 * excludes. A new kind in `TodayTile` needs a case here.
 */
function TileEnd({ tile }: { tile: Exclude<Tile, { kind: 'loading' }> }) {
  switch (tile.kind) {
    case 'focus':
      return <Action className="bg-grad-brand shadow-vm-brand">{tile.cta}</Action>
    case 'challenge':
      if (tile.cta) return <Action className={css.blue}>{tile.cta}</Action>
      // No `cta` means that the questions are still being prepared, so a spinner takes the place
      // of the label.
      return <span className="size-5.5 shrink-0 animate-spin rounded-full border-2 border-info border-t-transparent" />
    case 'result':
      return <Icon name="fwd" size={16} strokeWidth={2.4} className="shrink-0 text-faint" />
    case 'tomorrow':
      // `next` is the number of the streak day that tomorrow would bring; without it the tile ends
      // after its text.
      if (!tile.next) return null
      return (
        <span className="flex shrink-0 flex-col items-center gap-0.5 font-bold text-[10px] text-faint">
          <span className="grid size-7.5 place-items-center rounded-full border-2 border-ember border-dashed font-black text-[13px] text-ember-text">
            {toPersianDigits(tile.next)}
          </span>
          فردا
        </span>
      )
  }
}

/**
 * This looks like a button but is a span, because the tile around it is already the button that
 * takes the press.
 */
const Action = ({ className, children }: { className?: string; children: ReactNode }) => (
  <span
    className={mergeClassNames(
      'flex h-8.5 shrink-0 items-center rounded-full px-3 font-extrabold text-[12px] text-on-brand',
      className,
    )}
  >
    <span className="label-middle">{children}</span>
  </span>
)
