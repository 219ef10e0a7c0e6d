import type { ReactNode } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { PlayingBars } from '../../controls/PlayingBars'
import { useFocusMusic } from '../../store/musicStore'

/** Darkens a cover, so that a mark on it can be seen. Its parent is as large as the cover, and cut to its shape. */
const CoverVeil = ({ children }: { children: ReactNode }) => (
  <span className="absolute inset-0 grid place-items-center bg-black/45 text-white">{children}</span>
)

/** Says that the track is the current one. */
export function CurrentVeil() {
  const playing = useFocusMusic(music => music.playing)
  return (
    <CoverVeil>
      <PlayingBars playing={playing} />
    </CoverVeil>
  )
}

export const LockVeil = ({ size }: { size: number }) => (
  <CoverVeil>
    <Icon name="lock" size={size} strokeWidth={2.4} color="var(--vm-gold)" />
  </CoverVeil>
)
