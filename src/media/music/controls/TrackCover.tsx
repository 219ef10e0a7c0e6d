import { useState } from 'react'
import { Logo } from '@/ui/brand/Logo'
import { ShimmerImage } from '@/ui/indicators/ShimmerImage'
import { preloadImages } from '@/ui/media/decodedImages'
import { moodStyles } from '../tracks/moodStyles'
import type { FocusTrack, LockedFocusTrack } from '../tracks/trackRecords'
import css from './trackCover.module.css'

/** A cover of this size or more has the grooves of a record. */
const groovesFrom = 120

interface TrackCoverProps {
  track: FocusTrack | LockedFocusTrack | null
  size: number
}

/** The track's picture, or a drawn one in the colour of its mood. */
export function TrackCover({ track, size }: TrackCoverProps) {
  const [failedUrl, setFailedUrl] = useState<string | null>(null)
  const url = track?.cover_url
  const mood = moodStyles[track?.mood ?? 'lofi']
  return (
    <span
      className="relative block shrink-0 overflow-hidden"
      style={{ width: size, height: size, borderRadius: size * 0.28 }}
    >
      {url && url !== failedUrl ? (
        <ShimmerImage
          src={url}
          loading="lazy"
          draggable={false}
          onError={() => setFailedUrl(url)}
          className="size-full object-cover"
        />
      ) : (
        <span aria-hidden className="grid size-full place-items-center" style={{ background: mood.quiet }}>
          {size >= groovesFrom && <span className={css.grooves} />}
          <Logo size={size * 0.62} mono={mood.color} className="opacity-45" />
        </span>
      )}
    </span>
  )
}

/** Decodes the covers that the sheet shows first, before it opens. */
export function preloadTrackCovers(tracks: readonly FocusTrack[], locked: readonly LockedFocusTrack[]) {
  const isNew = (track: { is_new: boolean }) => track.is_new
  const shownFirst = [...tracks.filter(isNew), ...locked.filter(isNew), ...tracks.slice(0, 8)]
  preloadImages(shownFirst.map(track => track.cover_url))
}
