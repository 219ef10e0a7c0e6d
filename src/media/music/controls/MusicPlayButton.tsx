import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { useFocusMusic } from '../store/musicStore'
import { PlaybackRing } from './PlaybackRing'

interface MusicPlayButtonProps {
  onClick: () => void
  label: { play: string; pause: string }
}

export function MusicPlayButton({ onClick, label }: MusicPlayButtonProps) {
  const playing = useFocusMusic(music => music.playing)
  const buffering = useFocusMusic(music => music.buffering)
  return (
    <PlaybackRing size={50}>
      <button
        type="button"
        aria-label={playing ? label.pause : label.play}
        onClick={onClick}
        className={mergeClassNames(
          'press-92 relative grid size-10 place-items-center rounded-full bg-grad-brand text-on-brand after:absolute after:-inset-1',
          buffering && 'opacity-70',
        )}
      >
        {/* The triangle's weight lies to its left. */}
        <Icon name={playing ? 'pause' : 'play'} size={17} className={playing ? undefined : 'translate-x-px'} />
      </button>
    </PlaybackRing>
  )
}
