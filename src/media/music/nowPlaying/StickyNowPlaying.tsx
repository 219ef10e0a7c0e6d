/*
 * Draws a slim bar with cover, title, next and play buttons for the current track, or for the
 * queue's first one while none is chosen. The caller decides through `shown` when it is visible.
 * Playback state comes from the store, and the play button takes the same `playOrPause` path as
 * the large panel.
 */
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { MusicPlayButton } from '../controls/MusicPlayButton'
import { TrackCover } from '../controls/TrackCover'
import { TrackMetaLine } from '../controls/TrackMetaLine'
import { nextMusicTrack, useFocusMusic } from '../store/musicStore'
import { cleanTrackTitle } from '../tracks/trackTexts'
import { type NowPlayingProps, noTrackText, playOrPause } from './nowPlaying'

/** A small bar in place of the panel when that has been scrolled away. It takes no room in the content. */
export function StickyNowPlaying({ shown, ...music }: NowPlayingProps & { shown: boolean }) {
  const playing = useFocusMusic(state => state.playing)
  // `music` is the rest of the props without `shown`, and goes to `playOrPause` whole.
  const { current, queue } = music
  const track = current ?? queue[0]
  // Without a current track and with an empty queue there is nothing to show or play.
  if (!track) return null
  // The outer box has no height and the bar hangs out of it. While hidden the bar stays mounted so
  // that it can fade both ways, and `inert` keeps its unseen buttons out of reach of keyboard and
  // screen reader.
  return (
    <div className="sticky top-0 z-10 -mx-4.5 -mb-5 h-0">
      <div
        inert={!shown}
        className={mergeClassNames(
          'flex items-center gap-3 border-line border-b bg-raised px-4.5 py-2 shadow-vm-float transition-[opacity,translate] duration-300 ease-out motion-reduce:transition-none',
          !shown && 'pointer-events-none -translate-y-3 opacity-0',
        )}
      >
        <TrackCover track={track} size={40} />
        <span className="min-w-0 flex-1">
          <span className="block truncate font-extrabold text-[13.5px] text-ink">
            {current ? cleanTrackTitle(current.title) : noTrackText}
          </span>
          <TrackMetaLine track={track} playing={playing && current !== null} />
        </span>
        <button
          type="button"
          aria-label="آهنگ بعدی"
          disabled={!current}
          onClick={nextMusicTrack}
          className="press-92 grid size-10 shrink-0 place-items-center rounded-full text-ink disabled:opacity-35"
        >
          <Icon name="skip" size={20} className="-scale-x-100" />
        </button>
        <MusicPlayButton label={{ play: 'پخش', pause: 'توقف' }} onClick={() => playOrPause(music)} />
      </div>
    </div>
  )
}
