/*
 * Draws the large player: cover, title, seek bar, transport buttons, timer switch and volume row.
 * The track and queue come in as props, while the playing state and the support for downloads are
 * read from their stores. `current` chooses between two layouts: a large centred one with title
 * row and seek bar, or a compact one that borrows the queue's first track for its cover. Presses
 * go out through `playOrPause`, the favourite mutation and the store's setters, and the result
 * comes back as new props or store state.
 */
import type { Ref } from 'react'
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { useStrayTap } from '@/ui/activity/strayTaps'
import { Switch } from '@/ui/controls/Switch'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { m } from '@/ui/motion/m'
import { FavoriteToggle } from '../controls/FavoriteToggle'
import { TrackCover } from '../controls/TrackCover'
import { useMusicDownloads } from '../downloads/musicDownloads'
import { hasNativeFocusAudio } from '../player/focusAudio'
import { DownloadToggle } from '../sheet/list/DownloadToggle'
import { setOnlyWhileFocusing, useFocusMusic } from '../store/musicStore'
import { moodStyles } from '../tracks/moodStyles'
import { useFavoriteTrack } from '../tracks/trackQueries'
import type { FocusTrack } from '../tracks/trackRecords'
import { cleanTrackTitle } from '../tracks/trackTexts'
import { type NowPlayingProps, noTrackText, playOrPause } from './nowPlaying'
import css from './nowPlaying.module.css'
import { SeekBar } from './SeekBar'
import { TransportControls } from './TransportControls'
import { VolumeRow } from './VolumeRow'

/** While nothing is chosen the cover is small, so that there are tracks in sight to choose from. */
const coverSizes = { current: 224, none: 72 }
/**
 * The sheen is a layer of its own over the cover and needs its own rounding. As a share it follows
 * both sizes: 224 * 0.28 gives about 63 px, 72 * 0.28 about 20 px.
 */
const cornerShare = 0.28

/**
 * The caller owns the ref. The panel ties it to a one-pixel span at the cover's bottom edge, so
 * the fold moves when the cover changes size.
 */
interface NowPlayingPanelProps extends NowPlayingProps {
  /** Marks the place below which the sheet shows the small bar instead. */
  fold: Ref<HTMLSpanElement>
}

/**
 * `current` may be null and `queue` may be empty, also both at once. The seek bar is mounted only
 * with a current track, so a drag can't outlive the track's removal.
 */
export function NowPlayingPanel({ current, queue, fold }: NowPlayingPanelProps) {
  // Sets the cover's scale, 1 or 0.94, and the glow's `data-playing`. There false becomes
  // undefined, because React would write the attribute as "false" and a selector for its mere
  // presence would still match.
  const playing = useFocusMusic(music => music.playing)
  // This matters only in the native shell. In a browser the second half of the condition below is
  // already true, so seeking and repeating are offered even without support for downloads.
  const supported = useMusicDownloads(downloads => downloads.supported)
  // An older Android shell can neither save tracks nor seek.
  const hasFullControls = supported || !hasNativeFocusAudio()
  // With no current track and a queue of 12, this is the queue's first track: its cover is drawn
  // at 72 px beside the count of 12, and play is enabled. With an empty queue it is null, which
  // disables play and gives the glow the 'lofi' colour.
  const shown = current ?? queue[0] ?? null
  const coverSize = current ? coverSizes.current : coverSizes.none
  // The first track makes the panel grow, and one of its buttons comes to lie under the finger.
  const isStrayTap = useStrayTap(current !== null)
  // The click is caught in the capture phase, before it reaches a button. A handler in the bubble
  // phase would run after the button had already acted.
  return (
    <section
      onClickCapture={event => isStrayTap(event) && event.stopPropagation()}
      className={mergeClassNames('mx-auto flex w-full max-w-[420px] flex-col gap-4', current ? 'pt-8' : 'pt-2')}
    >
      <div className={mergeClassNames('flex gap-4', current ? 'flex-col' : 'items-center')}>
        <div
          className={mergeClassNames('relative shrink-0', current && 'mx-auto')}
          style={{ width: coverSize, height: coverSize }}
        >
          <span
            aria-hidden
            data-playing={playing || undefined}
            className={css.glow}
            style={{
              background: `radial-gradient(circle, ${moodStyles[shown?.mood ?? 'lofi'].quiet}, transparent 68%)`,
            }}
          />
          <m.div
            className="relative"
            initial={false}
            animate={{ scale: playing ? 1 : 0.94 }}
            transition={{ type: 'spring', stiffness: 220, damping: 22 }}
          >
            <TrackCover track={shown} size={coverSize} />
            <span aria-hidden className={css.sheen} style={{ borderRadius: coverSize * cornerShare }} />
          </m.div>
          <span ref={fold} aria-hidden className="absolute bottom-0 left-0 size-px" />
        </div>
        {current ? (
          <TitleRow current={current} />
        ) : (
          <div className="min-w-0">
            <TitleLines title={noTrackText} line={`${toPersianDigits(queue.length)} آهنگ`} />
          </div>
        )}
      </div>
      {current && <SeekBar enabled={hasFullControls} />}
      <TransportControls
        hasCurrent={current !== null}
        canPlay={shown !== null}
        canRepeat={hasFullControls}
        onPlay={() => playOrPause({ current, queue })}
      />
      <TimerSwitch />
      <VolumeRow />
    </section>
  )
}

/**
 * The download toggle sits in a slot of fixed size, so the title keeps its place whatever the
 * toggle draws.
 */
function TitleRow({ current }: { current: FocusTrack }) {
  // The mutation is sent the wanted state, not a request to flip. The heart is drawn from
  // `current.favorite`, so it changes only when a new track object arrives in the props.
  const { mutate: markFavorite } = useFavoriteTrack()
  return (
    <div className="flex items-center gap-2">
      <FavoriteToggle
        on={current.favorite}
        size={22}
        onToggle={() => markFavorite({ trackId: current.id, favorite: !current.favorite })}
      />
      <div className="min-w-0 flex-1 text-center">
        <TitleLines
          title={cleanTrackTitle(current.title)}
          line={joinParts([moodStyles[current.mood].label, current.artist], ' • ')}
        />
      </div>
      <span className="size-10 shrink-0">
        <DownloadToggle track={current} />
      </span>
    </div>
  )
}

/** Under the title stands what the player has to say, or else the given line. */
function TitleLines({ title, line }: { title: string; line: string }) {
  // Read here rather than passed in, so that the titles with and without a track report loading
  // and failures alike.
  const { playing, buffering, error } = useFocusMusic()
  // An error still in the store is ignored while music plays.
  const hasFailed = error !== null && !playing
  // Chosen on each render, even when there is no error, but shown only if `hasFailed`. Every error
  // other than 'network' gets the general text.
  const failure = error === 'network' ? 'اینترنت وصل نیست و این آهنگ دانلود نشده' : 'پخش نشد؛ یکی دیگه رو امتحان کن'
  // A failure goes before buffering, and buffering before the given line. The paragraph stays
  // mounted while its text changes, which lets a screen reader announce the change through the
  // status role.
  return (
    <>
      <h3 className="truncate font-black text-[20px] text-ink">{title}</h3>
      <p role="status" className={mergeClassNames('truncate text-[12.5px]', hasFailed ? 'text-danger' : 'text-mut')}>
        {hasFailed ? failure : buffering ? 'در حال آماده شدن…' : line}
      </p>
    </>
  )
}

/**
 * The store holds the setting, and this row keeps no copy. The switch hands its new value straight
 * to `setOnlyWhileFocusing`, and the icon's colours follow once the store has changed.
 */
function TimerSwitch() {
  const on = useFocusMusic(music => music.onlyWhileFocusing)
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the switch is its control, and can so be pressed anywhere in the row
    <label className="flex cursor-pointer items-center gap-3 rounded-vm-xl bg-surf p-3.5 shadow-vm-card">
      <span
        className={mergeClassNames(
          'grid size-10 shrink-0 place-items-center rounded-full',
          on ? 'bg-brand-quiet text-brand-text' : 'bg-ink/6 text-faint',
        )}
      >
        <Icon name="timer" size={20} />
      </span>
      <span className="min-w-0 flex-1">
        <span className="block font-extrabold text-[14px] text-ink">همراه تایمر</span>
        <span className="block text-[11.5px] text-faint leading-relaxed">
          با شروع تمرکز پخش می‌شه، سر استراحت و توقف ساکت.
        </span>
      </span>
      <Switch checked={on} onChange={setOnlyWhileFocusing} label="همراه تایمر" />
    </label>
  )
}
