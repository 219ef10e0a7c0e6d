import { useState } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { ShimmerImage } from '@/ui/indicators/ShimmerImage'
import { Badge } from '@/ui/surfaces/Badge'
import type { OfficialPodcast } from '../data/officialRecords'
import { podcastTone } from '../data/podcastTexts'

const grounds = [
  'linear-gradient(150deg, #8b6cf0, #4a36b3)',
  'linear-gradient(150deg, #6187ee, #4a36b3)',
  'linear-gradient(150deg, #a06be0, #3f55c4)',
]

interface OfficialArtProps {
  podcast: Pick<OfficialPodcast, 'id' | 'cover_url' | 'is_new'>
  /** The edge length in px. */
  size: number
  locked: boolean
  showNew?: boolean
}

/** The cover of an official podcast. One that has no picture, or whose picture is gone, gets headphones. */
export function OfficialArt({ podcast: { id, cover_url, is_new }, size, locked, showNew = true }: OfficialArtProps) {
  const [isBroken, setIsBroken] = useState(false)
  return (
    <span
      aria-hidden
      className="relative grid shrink-0 place-items-center overflow-hidden rounded-vm-xl text-white"
      style={{ width: size, height: size, background: grounds[podcastTone(id)] }}
    >
      {cover_url && !isBroken ? (
        <ShimmerImage
          src={cover_url}
          shimmer={false}
          loading="lazy"
          onError={() => setIsBroken(true)}
          className="size-full object-cover"
        />
      ) : (
        <Icon name="headphones" size={Math.round(0.3 * size)} />
      )}
      {showNew && is_new && (
        <Badge tone="violet" className="absolute start-2 top-2">
          تازه
        </Badge>
      )}
      {locked && (
        <span className="absolute end-2 bottom-2 grid size-7 place-items-center rounded-full bg-black/45">
          <Icon name="lock" size={14} strokeWidth={2.4} />
        </span>
      )}
    </span>
  )
}
