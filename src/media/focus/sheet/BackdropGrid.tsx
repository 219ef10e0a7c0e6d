import { useQueryClient } from '@tanstack/react-query'
import { vibrate } from '@/ui/device/vibrate'
import { Icon } from '@/ui/icons/Icon'
import { endVideoTrial, startVideoTrial, useBackdropSheetState } from '../videos/backdropSheetState'
import type { BackdropVideoList } from '../videos/backdropVideos'
import { chooseFocusVideo, useFocusVideoChoice } from '../videos/videoChoice'
import { type FocusVideo, isFocusVideoLocked } from '../videos/videoRecords'
import { invalidateFocusVideos } from '../videos/videosKey'
import { AuroraBackdropTile } from './AuroraBackdropTile'
import { BackdropTileSkeleton } from './BackdropTileSkeleton'
import { BackdropVideoTile } from './BackdropVideoTile'

const skeletonTitleWidths = ['62%', '48%', '70%', '54%', '66%']

interface BackdropGridProps {
  list: BackdropVideoList
  onPicked: () => void
}

/** All backdrops, the aurora first. */
export function BackdropGrid({ list: { videos, offline, loading }, onPicked }: BackdropGridProps) {
  const client = useQueryClient()
  const chosen = useFocusVideoChoice(choice => choice.videoId)
  const asking = useBackdropSheetState(sheet => sheet.asking)

  function pick(id: string | null) {
    endVideoTrial()
    chooseFocusVideo(id)
    vibrate(12)
    onPicked()
  }

  function tryOut({ id, preview_url }: FocusVideo) {
    startVideoTrial(id)
    if (!preview_url) void invalidateFocusVideos(client)
  }

  return (
    <>
      {offline && (
        <p
          role="status"
          className="flex items-center gap-2.5 rounded-vm-lg bg-field p-3 text-[12.5px] text-mut leading-relaxed"
        >
          <Icon name="cloudoff" size={18} className="shrink-0" />
          {videos.length
            ? 'آفلاینی؛ ویدیوهای دانلودشده رو می‌تونی بذاری.'
            : 'آفلاینی و هنوز ویدیویی دانلود نکردی؛ با اینترنت، روی ↓ هر ویدیو بزن.'}
        </p>
      )}
      <div className="grid grid-cols-3 gap-2.5 @medium/app:grid-cols-4">
        <AuroraBackdropTile selected={chosen === null} onPick={() => pick(null)} />
        {videos.map(video => {
          const locked = isFocusVideoLocked(video)
          return (
            <BackdropVideoTile
              key={video.id}
              video={video}
              selected={video.id === chosen}
              tried={locked && video.id === asking}
              onPress={() => (locked ? tryOut(video) : pick(video.id))}
            />
          )
        })}
        {loading && skeletonTitleWidths.map(width => <BackdropTileSkeleton key={width} titleWidth={width} />)}
      </div>
      {videos.length > 0 && !offline && (
        <p className="text-[11.5px] text-faint leading-relaxed">
          {videos.some(isFocusVideoLocked)
            ? 'قفل‌دارها رو یه بار با آفرین باز می‌کنی و همیشه مال تو می‌مونن. با ↓ هم بدون اینترنت پخش می‌شن.'
            : 'با ↓ ویدیو روی گوشی می‌مونه و بدون اینترنت هم پخش می‌شه.'}
        </p>
      )}
    </>
  )
}
