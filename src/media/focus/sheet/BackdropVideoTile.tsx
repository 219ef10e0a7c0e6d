import { useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import { ShimmerImage } from '@/ui/indicators/ShimmerImage'
import { formatMegabytes } from '../../downloads/mediaDownload'
import { useVideoDownloads } from '../videos/videoDownloads'
import { type FocusVideo, isFocusVideoLocked } from '../videos/videoRecords'
import {
  BackdropClockMock,
  BackdropPriceChip,
  BackdropSelectionRing,
  BackdropTileCaption,
  tileClasses,
} from './tileParts'
import { VideoDownloadButton } from './VideoDownloadButton'

interface BackdropVideoTileProps {
  video: FocusVideo
  selected: boolean
  /** The student is looking at this locked video. */
  tried: boolean
  onPress: () => void
}

export function BackdropVideoTile({ video, selected, tried, onPress }: BackdropVideoTileProps) {
  const { id, title, price_afarin, owned, bytes } = video
  const supported = useVideoDownloads(downloads => downloads.supported)
  const isSaved = useVideoDownloads(downloads => downloads.saved.has(id))
  const locked = isFocusVideoLocked(video)
  const price = locked ? `، قفل، ${toPersianDigits(price_afarin)} آفرین` : ''
  return (
    <div className="relative">
      <button
        type="button"
        aria-pressed={selected}
        aria-label={`پس‌زمینه: ${title}${price}`}
        onClick={onPress}
        className={tileClasses}
      >
        <VideoPoster video={video} />
        {locked && (
          <>
            <span className="absolute inset-0 bg-black/30" />
            <span className="absolute end-2 top-2 grid size-8 place-items-center rounded-full bg-[#0b0f14]/70 text-gold">
              <Icon name="lock" size={15} strokeWidth={2.4} />
            </span>
          </>
        )}
        <BackdropClockMock shaded />
        <BackdropTileCaption title={title}>
          {locked ? (
            <BackdropPriceChip price={price_afarin} />
          ) : isSaved ? (
            'روی گوشی'
          ) : owned ? (
            'باز شده'
          ) : (
            formatMegabytes(bytes)
          )}
        </BackdropTileCaption>
        <BackdropSelectionRing selected={selected} tried={tried} />
      </button>
      {supported && !locked && <VideoDownloadButton video={video} />}
    </div>
  )
}

/** Fills the positioned box around it. */
export function VideoPoster({ video: { poster_url } }: { video: FocusVideo }) {
  const [hasFailed, setHasFailed] = useState(false)
  return poster_url && !hasFailed ? (
    <ShimmerImage
      src={poster_url}
      loading="lazy"
      draggable={false}
      onError={() => setHasFailed(true)}
      className="absolute inset-0 size-full object-cover"
    />
  ) : (
    <span className="absolute inset-x-0 top-[16%] grid place-items-center text-faint">
      <Icon name="video" size={26} />
    </span>
  )
}
