import { readText, writeText } from '@/core/storage/localStore'
import { dayMs } from '@/core/time/durations'
import type { IconName } from '@/ui/icons/iconArt'
import type { FocusMood, FocusTrack, LockedFocusTrack } from '../tracks/trackRecords'

export type ListedTrack = FocusTrack | LockedFocusTrack
export type TrackFilter = 'all' | 'favorites' | 'paid' | 'new' | 'downloaded' | FocusMood

export const musicSorts = ['for_you', 'popular', 'liked', 'newest'] as const
export type MusicSort = (typeof musicSorts)[number]

export const sortTabs: Record<MusicSort, { label: string; icon: IconName }> = {
  for_you: { label: 'پیشنهادی', icon: 'wand' },
  popular: { label: 'پرشنونده', icon: 'headphones' },
  liked: { label: 'محبوب', icon: 'heart' },
  newest: { label: 'تازه‌ترین', icon: 'clock' },
}

const sortKey = 'velmor.focus-music.sort:v1'

export const readMusicSort = (): MusicSort => musicSorts.find(sort => sort === readText(sortKey)) ?? 'for_you'
export const writeMusicSort = (sort: MusicSort) => writeText(sortKey, sort)

export const isLocked = (track: ListedTrack): track is LockedFocusTrack => !('url' in track)

const timeOf = (date: string | null) => Date.parse(date ?? '') || 0

/** What the orders compare, number by number. Smaller comes first. */
const sortKeys: Record<MusicSort, (track: ListedTrack, now: number) => number[]> = {
  popular: ({ listeners, likes }) => [-listeners, -likes],
  liked: ({ listeners, likes }) => [-likes, -listeners],
  newest: ({ added_at }) => [-timeOf(added_at)],
  // New tracks lead unless they were heard today. Then come those never heard, and last those heard, longest ago first.
  for_you: ({ is_new, played_at, listeners }, now) => {
    const playedAt = timeOf(played_at)
    if (is_new && now - playedAt > dayMs) return [0, playedAt, -listeners]
    return playedAt ? [2, playedAt, 0] : [1, -listeners, 0]
  },
}

function compareKeys(one: number[], other: number[]) {
  const place = one.findIndex((value, index) => value !== other[index])
  return place < 0 ? 0 : one[place]! - other[place]!
}

interface TrackLists {
  tracks: readonly FocusTrack[]
  locked: readonly LockedFocusTrack[]
  saved: ReadonlyMap<string, unknown>
}

function isWanted(track: ListedTrack, filter: TrackFilter, saved: TrackLists['saved']) {
  switch (filter) {
    case 'all':
      return true
    case 'favorites':
      return !isLocked(track) && track.favorite
    case 'downloaded':
      return !isLocked(track) && saved.has(track.id)
    case 'paid':
      return track.price_afarin > 0
    case 'new':
      return track.is_new
    default:
      return track.mood === filter
  }
}

/** Returns the rows of the list, and the playable ones among them, which play in that order. */
export function buildTrackView(
  { tracks, locked, saved }: TrackLists,
  filter: TrackFilter,
  sort: MusicSort,
  now = Date.now(),
) {
  const rows = [...tracks, ...locked]
    .filter(track => isWanted(track, filter, saved))
    .map(track => ({ track, key: sortKeys[sort](track, now) }))
    .sort((one, other) => compareKeys(one.key, other.key))
    .map(({ track }) => track)
  return { rows, queue: rows.filter((track): track is FocusTrack => !isLocked(track)) }
}
