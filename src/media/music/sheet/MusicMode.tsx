/*
 * Renders the music half of the sheet: the player, the rail of new tracks, the offline card and
 * the full list, or in their place the unlock view of one locked track. Filter, sort and the
 * chosen locked track are local state, and buildTrackView turns them with the track data into the
 * visible rows and the queue that a tap on a row starts. Mood and playback live in the music
 * store, which outlasts this component. The scroller belongs to the parent, so going back to the
 * top is asked for through a callback.
 */
import { type RefObject, useState } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { ListNote } from '@/ui/surfaces/ListNote'
import { useMusicDownloads } from '../downloads/musicDownloads'
import { NowPlayingPanel } from '../nowPlaying/NowPlayingPanel'
import { StickyNowPlaying } from '../nowPlaying/StickyNowPlaying'
import { useIsScrolledPast } from '../nowPlaying/useIsScrolledPast'
import { setMusicMood, startMusicQueue, useFocusMusic } from '../store/musicStore'
import { useCurrentTrack, usePlayableTracks } from '../store/playableTracks'
import { type FocusMood, focusMoods } from '../tracks/trackRecords'
import { UnlockTrackView } from '../unlock/UnlockTrackView'
import { AllTracksSection } from './list/AllTracksSection'
import { MusicSheetSkeleton } from './MusicSheetSkeleton'
import { NewTracksRail } from './NewTracksRail'
import { OfflineCard } from './OfflineCard'
import { buildTrackView, type MusicSort, readMusicSort, type TrackFilter, writeMusicSort } from './trackView'

interface MusicModeProps {
  /** The sheet's scrolling content. */
  scroller: RefObject<HTMLElement | null>
  onToTop: () => void
}

const isMood = (filter: TrackFilter): filter is FocusMood => focusMoods.some(mood => mood === filter)

export function MusicMode({ scroller, onToTop }: MusicModeProps) {
  const { tracks, locked, offline, afarinPerRound, loading } = usePlayableTracks()
  const saved = useMusicDownloads(downloads => downloads.saved)
  const current = useCurrentTrack()
  // Holds the id and not the track. The track is looked up in the locked ones at each render, so
  // once it is no longer among them the list comes back without a reset.
  const [lockedId, setLockedId] = useState<string | null>(null)
  // Read once on mount, without subscribing: a later change of the stored mood does not move the
  // filter.
  const [filter, setFilter] = useState<TrackFilter>(() => useFocusMusic.getState().mood)
  const [sort, setSort] = useState(readMusicSort)
  // The orders depend on the time, and rows must not change places while the student looks at them.
  const [openedAt] = useState(Date.now)
  // The fold ref goes to the now-playing panel; once that is scrolled past, the sticky bar is
  // shown.
  const [fold, isFolded] = useIsScrolledPast(scroller)

  // This early return has to stay below every hook, as their order must be the same in both views.
  const chosenLocked = locked.find(track => track.id === lockedId)
  if (chosenLocked) {
    return <UnlockTrackView track={chosenLocked} afarinPerRound={afarinPerRound} onBack={() => setLockedId(null)} />
  }

  const { rows, queue } = buildTrackView({ tracks, locked, saved }, filter, sort, openedAt)
  // A view with nothing to queue would leave the player empty-handed, so it then gets all playable
  // tracks.
  const playingQueue = queue.length ? queue : tracks
  // Playing from the rail queues these first and the rest after them, each track once: A, B (new),
  // C becomes B, A, C.
  const newTracks = tracks.filter(track => track.is_new)
  const newLocked = locked.filter(track => track.is_new)

  const chooseFilter = (next: TrackFilter) => {
    setFilter(next)
    // A mood also decides what starts with the timer.
    if (next === 'all' || isMood(next)) setMusicMood(next)
  }
  const chooseSort = (next: MusicSort) => {
    setSort(next)
    writeMusicSort(next)
  }
  // Both views scroll in the same element, so without the jump the unlock view would open at the
  // list's offset.
  const openLocked = (id: string) => {
    setLockedId(id)
    onToTop()
  }
  return (
    <div className="flex flex-col gap-5">
      <StickyNowPlaying shown={isFolded} current={current} queue={playingQueue} />
      <NowPlayingPanel current={current} queue={playingQueue} fold={fold} />
      {offline && (
        <p className="flex items-center gap-2.5 rounded-vm-lg bg-info-quiet p-3.5 text-[12.5px] text-info leading-relaxed">
          <Icon name="cloudoff" size={18} className="shrink-0" />
          {tracks.length
            ? 'آفلاینی؛ آهنگ‌های دانلودشده پخش می‌شن.'
            : 'آفلاینی و هنوز آهنگی دانلود نکردی؛ با اینترنت، روی ↓ هر آهنگ بزن.'}
        </p>
      )}
      {loading && <MusicSheetSkeleton sort={sort} onSort={chooseSort} />}
      {!offline && (
        <>
          <NewTracksRail
            tracks={newTracks}
            locked={newLocked}
            currentId={current?.id ?? null}
            onPlay={id => startMusicQueue([...newTracks, ...tracks.filter(track => !track.is_new)], id)}
            onOpenLocked={openLocked}
          />
          <OfflineCard tracks={tracks} />
        </>
      )}
      {tracks.length + locked.length > 0 && (
        <AllTracksSection
          tracks={tracks}
          locked={locked}
          rows={rows}
          offline={offline}
          currentId={current?.id ?? null}
          filter={filter}
          sort={sort}
          onFilter={chooseFilter}
          onSort={chooseSort}
          onPlay={id => startMusicQueue(queue, id)}
          onOpenLocked={openLocked}
        />
      )}
      {!loading && !offline && tracks.length + locked.length === 0 && <ListNote>هنوز آهنگی اضافه نشده.</ListNote>}
    </div>
  )
}
