import { useEffect, useState } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { LateMusicSheet } from '../sheet/LateMusicSheet'
import { ensureFocusMusic, toggleMusic, useFocusMusic } from '../store/musicStore'
import { usePlayableTracks } from '../store/playableTracks'
import { PlayingBars } from './PlayingBars'

/** The round button of the focus screen. It stands on a dark ground in both themes. */
export function FocusMusicButton({ className }: { className?: string }) {
  useEffect(ensureFocusMusic, [])
  const { tracks } = usePlayableTracks()
  const playing = useFocusMusic(music => music.playing)
  const [isOpen, setOpen] = useState(false)

  const open = () => {
    setOpen(true)
    if (!playing) toggleMusic(tracks)
  }
  return (
    <>
      {(tracks.length > 0 || playing) && (
        <button
          type="button"
          aria-label="صدای تمرکز"
          aria-haspopup="dialog"
          onClick={open}
          className={mergeClassNames(
            'press-92 grid size-12 shrink-0 place-items-center rounded-full',
            playing ? 'bg-grad-brand text-on-brand' : 'bg-white/12 text-white inset-ring inset-ring-white/16',
            className,
          )}
        >
          {playing ? <PlayingBars playing className="scale-150" /> : <Icon name="music" size={21} />}
        </button>
      )}
      {/* It stays open when the network is lost and nothing can be played. */}
      <LateMusicSheet open={isOpen} onClose={() => setOpen(false)} />
    </>
  )
}
