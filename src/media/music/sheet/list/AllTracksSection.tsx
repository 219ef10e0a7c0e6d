/*
 * Renders the sort tabs, the filter chips and the list of tracks, or a hint when the filter leaves
 * no rows. The rows arrive filtered and sorted, and the full lists come along only so that the
 * chips can tell which filters are worth offering. Choices and taps go back to the parent through
 * callbacks; marking a favorite is the one change made from here.
 */
import type { ReactNode } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { ChipRow, FilterChip } from '@/ui/controls/FilterChip'
import { Icon } from '@/ui/icons/Icon'
import { useMusicDownloads } from '../../downloads/musicDownloads'
import { moodStyles } from '../../tracks/moodStyles'
import { useFavoriteTrack } from '../../tracks/trackQueries'
import { type FocusTrack, focusMoods, type LockedFocusTrack } from '../../tracks/trackRecords'
import { isLocked, type ListedTrack, type TrackFilter } from '../trackView'
import { SortTabs, type SortTabsProps } from './SortTabs'
import { LockedTrackRow, TrackRow } from './TrackRow'

interface AllTracksSectionProps extends SortTabsProps {
  tracks: FocusTrack[]
  locked: LockedFocusTrack[]
  /** What the filter leaves, in the chosen order. */
  rows: ListedTrack[]
  offline: boolean
  currentId: string | null
  filter: TrackFilter
  onFilter: (filter: TrackFilter) => void
  onPlay: (id: string) => void
  onOpenLocked: (id: string) => void
}

/**
 * Only filters that the student fills herself have a hint of their own. The others fall back to a
 * general sentence.
 */
const emptyTexts: Partial<Record<TrackFilter, string>> = {
  favorites: 'هنوز چیزی نشان نکردی؛ روی ♥ هر آهنگی که دوست داری بزن.',
  downloaded: 'هنوز آهنگی دانلود نکردی؛ روی ↓ هر آهنگ بزن.',
}

export function AllTracksSection(props: AllTracksSectionProps) {
  const { rows, currentId, filter, sort, onSort, onPlay, onOpenLocked } = props
  const { mutate: markFavorite } = useFavoriteTrack()
  // Numbers make sense only where the order is itself a ranking, so the other sorts pass null and
  // show none.
  const isRanked = sort === 'popular' || sort === 'liked'
  return (
    <section aria-label="همهٔ آهنگ‌ها" className="flex flex-col gap-3">
      <SortTabs sort={sort} onSort={onSort} />
      <FilterChips {...props} />
      {rows.length > 0 ? (
        <ul className="-mx-2 flex flex-col gap-0.5">
          {rows.map((track, index) => {
            // The first row has index 0 and rank 1. Locked rows count too: a locked track between
            // two playable ones takes rank 2, and the next is 3.
            const place = { sort, rank: isRanked ? index + 1 : null }
            // The check also narrows the type, so that each kind of row gets the track type it
            // needs.
            return isLocked(track) ? (
              <LockedTrackRow key={track.id} {...place} track={track} onOpen={() => onOpenLocked(track.id)} />
            ) : (
              <TrackRow
                key={track.id}
                {...place}
                track={track}
                current={track.id === currentId}
                onPlay={() => onPlay(track.id)}
                onFavorite={() => markFavorite({ trackId: track.id, favorite: !track.favorite })}
              />
            )
          })}
        </ul>
      ) : (
        <p className="rounded-vm-lg border border-line border-dashed px-4 py-7 text-center text-[13px] text-mut leading-[1.9]">
          {emptyTexts[filter] ?? 'اینجا آهنگی نیست.'}
        </p>
      )}
    </section>
  )
}

/**
 * The chips for all tracks and for favorites stand there at all times; the others appear only when
 * they have something to show. Offline, the paid and downloaded chips are hidden as well.
 */
function FilterChips({ tracks, locked, offline, filter, onFilter }: AllTracksSectionProps) {
  const saved = useMusicDownloads(downloads => downloads.saved)
  // Zero is falsy, so the chip then shows its name without a number.
  const favorites = tracks.filter(track => track.favorite).length
  const downloaded = tracks.filter(track => saved.has(track.id)).length
  // A playable track with a price above 0 counts as well, so the chip does not depend on something
  // still being locked.
  const hasPaid = locked.length > 0 || tracks.some(track => track.price_afarin > 0)
  const hasNew = [...tracks, ...locked].some(track => track.is_new)
  // Keeps the order of focusMoods and looks at playable tracks only. A single mood would filter
  // nothing out of them, so the mood chips need at least two.
  const moods = focusMoods.filter(mood => tracks.some(track => track.mood === mood))

  const chip = (value: TrackFilter, text: string, icon?: ReactNode) => (
    <FilterChip key={value} tone="brand" selected={filter === value} icon={icon} onClick={() => onFilter(value)}>
      {text}
    </FilterChip>
  )
  return (
    <ChipRow>
      {chip('all', 'همه')}
      {chip(
        'favorites',
        `نشان‌شده‌ها${favorites ? ` ${toPersianDigits(favorites)}` : ''}`,
        <Icon name="heart" size={14} className="text-ember" />,
      )}
      {hasPaid && !offline && chip('paid', 'ویژه', <AfarinCoin size={15} />)}
      {hasNew && chip('new', 'تازه', <Icon name="twinkle" size={14} />)}
      {downloaded > 0 &&
        !offline &&
        chip('downloaded', `دانلودشده ${toPersianDigits(downloaded)}`, <Icon name="downloaded" size={14} />)}
      {moods.length > 1 && moods.map(mood => chip(mood, moodStyles[mood].label))}
    </ChipRow>
  )
}
