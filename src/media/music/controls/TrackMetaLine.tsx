import { moodStyles } from '../tracks/moodStyles'
import type { FocusTrack } from '../tracks/trackRecords'
import { PlayingBars } from './PlayingBars'

export function TrackMetaLine({ track, playing }: { track: FocusTrack; playing: boolean }) {
  const { label, color } = moodStyles[track.mood]
  return (
    <span className="flex min-w-0 items-center gap-1.5 text-[11.5px] text-faint">
      {playing && <PlayingBars playing className="shrink-0 text-brand-text" />}
      <span className="shrink-0 font-bold" style={{ color }}>
        {label}
      </span>
      {track.artist && <span className="truncate">{`• ${track.artist}`}</span>}
    </span>
  )
}
