/*
 * Renders a sideways row of cover tiles for the new tracks, those that can be played first and the
 * locked ones after them. Both kinds share one tile component and differ in what is laid over the
 * cover, in the line below the title and in what a tap does. A playable tile shows its mood and
 * starts playback, while a locked one shows its price and opens the unlock view. The caller has
 * already picked the new tracks; nothing is filtered here.
 */
import type { ReactNode } from 'react'
import { formatPersianNumber } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { SectionHeading } from '@/ui/surfaces/SectionHeading'
import { TrackCover } from '../controls/TrackCover'
import { moodStyles } from '../tracks/moodStyles'
import type { FocusTrack, LockedFocusTrack } from '../tracks/trackRecords'
import { cleanTrackTitle } from '../tracks/trackTexts'
import { CurrentVeil, LockVeil } from './list/CoverVeil'
import type { ListedTrack } from './trackView'

interface NewTracksRailProps {
  tracks: FocusTrack[]
  locked: LockedFocusTrack[]
  /**
   * Null matches no tile, so none is marked.
   */
  currentId: string | null
  onPlay: (id: string) => void
  onOpenLocked: (id: string) => void
}

/**
 * Renders nothing when both lists are empty, so that no heading stands over an empty row. One
 * filled list is enough to show it.
 */
export function NewTracksRail({ tracks, locked, currentId, onPlay, onOpenLocked }: NewTracksRailProps) {
  if (!tracks.length && !locked.length) return null
  return (
    <section aria-label="آهنگ‌های تازه" className="flex flex-col gap-2">
      <SectionHeading mark={<Icon name="twinkle" size={15} className="text-brand-text" />}>تازه‌ها</SectionHeading>
      <div className="swipe-row -mx-4.5 snap-x scroll-px-4.5 gap-3 px-4.5 py-1">
        {tracks.map(track => (
          <RailTile
            key={track.id}
            track={track}
            current={track.id === currentId}
            veil={track.id === currentId && <CurrentVeil />}
            note={moodStyles[track.mood].label}
            onClick={() => onPlay(track.id)}
          />
        ))}
        {locked.map(track => (
          <RailTile
            key={track.id}
            track={track}
            veil={<LockVeil size={26} />}
            note={
              <span className="inline-flex items-center gap-1 font-extrabold text-gold-text">
                <AfarinCoin size={13} />
                {formatPersianNumber(track.price_afarin)}
              </span>
            }
            onClick={() => onOpenLocked(track.id)}
          />
        ))}
      </div>
    </section>
  )
}

interface RailTileProps {
  track: ListedTrack
  /**
   * Left out for locked tiles, which therefore never get the ring.
   */
  current?: boolean
  /**
   * May be false, as for a playable track that is not the current one; React then draws nothing
   * over the cover.
   */
  veil: ReactNode
  note: ReactNode
  onClick: () => void
}

const RailTile = ({ track, current = false, veil, note, onClick }: RailTileProps) => (
  <button type="button" onClick={onClick} className="press-96 w-[104px] shrink-0 snap-start text-start">
    <span
      className={mergeClassNames('relative block overflow-hidden rounded-[30px]', current && 'ring-[2.5px] ring-brand')}
    >
      <TrackCover track={track} size={104} />
      {veil}
    </span>
    <span className="mt-1.5 block truncate px-1 font-bold text-[12.5px] text-ink">{cleanTrackTitle(track.title)}</span>
    <span className="block truncate px-1 text-[11px] text-faint">{note}</span>
  </button>
)
