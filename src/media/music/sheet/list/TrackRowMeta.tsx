import type { ReactNode } from 'react'
import { formatPersianNumber, toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { moodStyles } from '../../tracks/moodStyles'
import { formatTrackDuration } from '../../tracks/trackTexts'
import type { ListedTrack, MusicSort } from '../trackView'

/** The line under a row's title. It begins with the number by which the list is ordered, if there is one. */
export function TrackRowMeta({ track, sort }: { track: ListedTrack; sort: MusicSort }) {
  return (
    <span className="flex min-w-0 items-center gap-1.5 text-[11.5px] text-faint">
      <Lead track={track} sort={sort} />
      {track.artist && (
        <>
          <Dot />
          <span className="truncate">{track.artist}</span>
        </>
      )}
      {track.duration_seconds > 0 && (
        <>
          <Dot />
          <span dir="ltr" className="shrink-0 tabular-nums">
            {toPersianDigits(formatTrackDuration(track.duration_seconds))}
          </span>
        </>
      )}
    </span>
  )
}

function Lead({ track, sort }: { track: ListedTrack; sort: MusicSort }): ReactNode {
  const stat = 'flex shrink-0 items-center gap-1 font-bold'
  if (sort === 'liked') {
    return (
      <span className={`${stat} text-ember-text`}>
        <Icon name="heart" size={12} strokeWidth={2.4} />
        {formatPersianNumber(track.likes)}
      </span>
    )
  }
  if (sort === 'popular') {
    return (
      <span className={`${stat} text-mut`}>
        <Icon name="headphones" size={12} strokeWidth={2.4} />
        {formatPersianNumber(track.listeners)}
      </span>
    )
  }
  const { label, color } = moodStyles[track.mood]
  return (
    <span className="shrink-0 font-bold" style={{ color }}>
      {label}
    </span>
  )
}

const Dot = () => <span aria-hidden className="size-[3px] shrink-0 rounded-full bg-current opacity-60" />
