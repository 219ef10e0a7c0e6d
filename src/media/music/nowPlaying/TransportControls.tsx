/*
 * Draws the row of shuffle, previous, play, next and repeat. The modes and the playing state come
 * from the store, and their buttons call its setters directly. Only play is handed to the caller,
 * who knows which track to start when none is chosen. The two small button components below hold
 * no state.
 */
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'
import {
  nextMusicTrack,
  previousMusicTrack,
  setMusicRepeatOne,
  setMusicShuffle,
  useFocusMusic,
} from '../store/musicStore'
import css from './nowPlaying.module.css'

interface TransportControlsProps {
  /**
   * Previous and next need a current track.
   */
  hasCurrent: boolean
  /**
   * May be true without a current track, as when the queue has one to start with.
   */
  canPlay: boolean
  /**
   * When false, an empty span as wide as the toggle takes its place. Without it the row would
   * spread anew and play would leave the middle.
   */
  canRepeat: boolean
  onPlay: () => void
}

/** The buttons lie from left to right, as on every player, whatever the page's direction. */
export function TransportControls({ hasCurrent, canPlay, canRepeat, onPlay }: TransportControlsProps) {
  // Buffering only adds a spinner. The play button stays enabled, so a track that is still loading
  // can be paused.
  const { playing, buffering, shuffle, repeatOne } = useFocusMusic()
  return (
    <div dir="ltr" className="flex items-center justify-between">
      <ModeToggle icon="shuffle" label="درهم" on={shuffle} onClick={() => setMusicShuffle(!shuffle)} />
      <TransportButton icon="skip" label="آهنگ قبلی" disabled={!hasCurrent} onClick={previousMusicTrack} />
      <button
        type="button"
        aria-label={playing ? 'توقف' : 'پخش'}
        disabled={!canPlay}
        onClick={onPlay}
        className="press-96 relative grid size-[76px] shrink-0 place-items-center rounded-full bg-grad-brand text-on-brand shadow-vm-brand disabled:opacity-35"
      >
        {buffering && <span className={css.spin} />}
        <Icon name={playing ? 'pause' : 'play'} size={30} className={playing ? undefined : 'translate-x-0.5'} />
      </button>
      <TransportButton icon="skip" flip label="آهنگ بعدی" disabled={!hasCurrent} onClick={nextMusicTrack} />
      {canRepeat ? (
        <ModeToggle
          icon="repeat"
          label="تکرار"
          on={repeatOne}
          badge={repeatOne ? '۱' : undefined}
          onClick={() => setMusicRepeatOne(!repeatOne)}
        />
      ) : (
        <span className="w-14" />
      )}
    </div>
  )
}

interface TransportButtonProps {
  icon: IconName
  label: string
  /**
   * Mirrors the icon: 'skip' as drawn serves for the previous track, flipped for the next.
   */
  flip?: boolean
  disabled: boolean
  onClick: () => void
}

/**
 * The button holds only an icon, so `label` is its accessible name.
 */
const TransportButton = ({ icon, label, flip, disabled, onClick }: TransportButtonProps) => (
  <button
    type="button"
    aria-label={label}
    disabled={disabled}
    onClick={onClick}
    className="press-92 grid size-13 shrink-0 place-items-center rounded-full bg-ink/6 text-ink disabled:opacity-35"
  >
    <Icon name={icon} size={24} className={flip ? '-scale-x-100' : undefined} />
  </button>
)

interface ModeToggleProps {
  icon: IconName
  label: string
  on: boolean
  /**
   * Hidden from screen readers, since `aria-pressed` already tells that the mode is on.
   */
  badge?: string
  onClick: () => void
}

/**
 * Here the label is visible text and names the button itself. `on` comes from the store, so a
 * press shows only after the setter has changed it.
 */
const ModeToggle = ({ icon, label, on, badge, onClick }: ModeToggleProps) => (
  <button
    type="button"
    aria-pressed={on}
    onClick={onClick}
    className={mergeClassNames(
      'press-96 flex w-14 shrink-0 flex-col items-center gap-0.5 font-bold text-[11px]',
      on ? 'text-brand-text' : 'text-faint',
    )}
  >
    <span className={mergeClassNames('relative grid size-9 place-items-center rounded-full', on && 'bg-brand-quiet')}>
      <Icon name={icon} size={18} />
      {badge && (
        <span
          aria-hidden
          className="absolute -top-0.5 -right-0.5 grid size-4 place-items-center rounded-full bg-brand font-black text-[9px] text-on-brand"
        >
          {badge}
        </span>
      )}
    </span>
    {label}
  </button>
)
