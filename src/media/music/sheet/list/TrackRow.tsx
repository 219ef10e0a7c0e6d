/*
 * Renders one row of the track list, in a playable and a locked form. Both pass through a shared
 * row that draws the rank, cover, title and meta line, and each adds its own veil and its own end
 * piece. The sort and rank travel together from the list down to that shared row. The main
 * button's invisible layer covers the whole row, so whether an end piece can be tapped by itself
 * depends on its positioning.
 */
import type { ReactNode } from 'react'
import { formatPersianNumber, toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Badge } from '@/ui/surfaces/Badge'
import { FavoriteToggle } from '../../controls/FavoriteToggle'
import { TrackCover } from '../../controls/TrackCover'
import type { FocusTrack, LockedFocusTrack } from '../../tracks/trackRecords'
import { cleanTrackTitle } from '../../tracks/trackTexts'
import type { ListedTrack, MusicSort } from '../trackView'
import { CurrentVeil, LockVeil } from './CoverVeil'
import { DownloadToggle } from './DownloadToggle'
import { TrackRowMeta } from './TrackRowMeta'

interface RowPlace {
  /** The order of the list. */
  sort: MusicSort
  /** The row's place in a list that is ordered by popularity, from 1. */
  rank: number | null
}

interface TrackRowProps extends RowPlace {
  track: FocusTrack
  current: boolean
  onPlay: () => void
  onFavorite: () => void
}

/**
 * The end piece is "relative" so that it lies above the row button's layer. Without that, taps on
 * the download and favorite toggles would land on the row and start playback.
 */
export function TrackRow({ track, current, onPlay, onFavorite, ...place }: TrackRowProps) {
  return (
    <Row
      {...place}
      track={track}
      current={current}
      veil={current && <CurrentVeil />}
      onClick={onPlay}
      end={
        <span className="relative flex shrink-0 items-center">
          <DownloadToggle track={track} />
          <FavoriteToggle on={track.favorite} size={19} onToggle={onFavorite} />
        </span>
      }
    />
  )
}

interface LockedTrackRowProps extends RowPlace {
  track: LockedFocusTrack
  onOpen: () => void
}

/**
 * The price is not positioned, so it lies below the button's layer and a tap on it opens the track
 * like the rest of the row. It also stands outside the button, which is why the spoken label names
 * the lock and the price.
 */
export function LockedTrackRow({ track, onOpen, ...place }: LockedTrackRowProps) {
  const price = track.price_afarin
  return (
    <Row
      {...place}
      track={track}
      label={`${cleanTrackTitle(track.title)}، قفل، ${toPersianDigits(price)} آفرین`}
      veil={<LockVeil size={17} />}
      onClick={onOpen}
      end={
        <span className="inline-flex shrink-0 items-center gap-1 rounded-full bg-gold-quiet px-2.5 py-1 font-extrabold text-[12px] text-gold-text">
          <AfarinCoin size={15} />
          {formatPersianNumber(price)}
        </span>
      }
    />
  )
}

interface RowProps extends RowPlace {
  track: ListedTrack
  current?: boolean
  /**
   * Replaces the button's content as its spoken name. Without it, the name comes from the texts
   * inside.
   */
  label?: string
  /**
   * False draws nothing, which is how a playable row that is not current leaves its cover bare.
   */
  veil: ReactNode
  end: ReactNode
  onClick: () => void
}

/** The whole row is one button; what stands at its end lies above that. */
function Row({ track, sort, rank, current = false, label, veil, end, onClick }: RowProps) {
  // The list item is "relative" to bound the button's "after" layer to this row. Its
  // content-visibility lets the browser skip rows that are off screen, counting 60px for a row it
  // has not drawn yet, so that the scroll height stays close to the real one.
  return (
    <li
      className={mergeClassNames(
        'relative flex items-center gap-2 rounded-vm-lg px-2 py-2 [contain-intrinsic-size:auto_60px] [content-visibility:auto]',
        current && 'bg-brand-quiet inset-ring-[1.5px] inset-ring-brand',
      )}
    >
      <button
        type="button"
        aria-label={label}
        onClick={onClick}
        className="flex min-w-0 flex-1 items-center gap-3 text-start outline-none after:absolute after:inset-0 after:rounded-vm-lg after:-outline-offset-2 focus-visible:after:outline-2 focus-visible:after:outline-brand-mark active:after:bg-ink/5"
      >
        {rank !== null && <RankBadge rank={rank} />}
        <span className="relative shrink-0 overflow-hidden rounded-[12px]">
          <TrackCover track={track} size={44} />
          {veil}
        </span>
        <span className="min-w-0 flex-1">
          <span className="flex items-center gap-1.5">
            <span
              className={mergeClassNames('truncate font-bold text-[14px]', current ? 'text-brand-text' : 'text-ink')}
            >
              {cleanTrackTitle(track.title)}
            </span>
            {track.is_new && <Badge tone="brand">تازه</Badge>}
          </span>
          <TrackRowMeta track={track} sort={sort} />
        </span>
      </button>
      {end}
    </li>
  )
}

/**
 * Ranks 1 to 3 stand out in the brand color, and from 4 on they are faint. The label lets a screen
 * reader say that the number is a rank.
 */
const RankBadge = ({ rank }: { rank: number }) => (
  <span
    role="img"
    aria-label={`رتبهٔ ${toPersianDigits(rank)}`}
    className={mergeClassNames(
      'w-5 shrink-0 text-center font-black text-[13px] tabular-nums',
      rank <= 3 ? 'text-brand-text' : 'text-faint',
    )}
  >
    {toPersianDigits(rank)}
  </span>
)
