import { Icon } from '@/ui/icons/Icon'
import { ProgressRing } from '@/ui/indicators/ProgressRing'
import { ToastIcon } from '@/ui/toast/ToastIcon'
import { showToast } from '@/ui/toast/toast'
import { downloadFraction } from '../../downloads/mediaDownload'
import {
  cancelVideoDownload,
  downloadFocusVideo,
  removeVideoDownload,
  useVideoDownloads,
} from '../videos/videoDownloads'
import type { FocusVideo } from '../videos/videoRecords'

/** Lies on the corner of the video's tile. */
export function VideoDownloadButton({ video }: { video: FocusVideo }) {
  const { id } = video
  const progress = useVideoDownloads(downloads => downloads.active.get(id))
  const isSaved = useVideoDownloads(downloads => downloads.saved.has(id))
  const hasFailed = useVideoDownloads(downloads => downloads.failed.has(id))
  const download = () => void downloadFocusVideo(video)

  function remove() {
    void removeVideoDownload(id)
    showToast('از گوشی پاک شد', {
      id: `focus-video-removed-${id}`,
      description: video.title,
      icon: <ToastIcon name="trash" />,
      duration: 5000,
      action: { label: 'برگردان', onClick: download },
    })
  }

  const { label, onClick, look } = progress
    ? {
        label: 'توقف دانلود',
        onClick: () => cancelVideoDownload(id),
        look: (
          <ProgressRing value={downloadFraction(progress)} size={22} stroke={2.4} color="var(--vm-brand)">
            <span className="block size-1.5 rounded-[1.5px] bg-brand" />
          </ProgressRing>
        ),
      }
    : isSaved
      ? {
          label: 'حذف از گوشی',
          onClick: remove,
          look: <Icon name="downloaded" size={17} strokeWidth={2.4} className="text-brand" />,
        }
      : {
          label: hasFailed ? 'دانلود دوباره' : 'دانلود برای آفلاین',
          onClick: download,
          look: (
            <Icon name="download" size={16} strokeWidth={2.4} className={hasFailed ? 'text-danger' : 'text-white'} />
          ),
        }
  return (
    <button
      type="button"
      aria-label={label}
      title={label}
      data-final
      onClick={onClick}
      className="dark press-92 absolute end-2 top-2 grid size-8 place-items-center rounded-full bg-[#0b0f14]/70 after:absolute after:-inset-1.5"
    >
      {look}
    </button>
  )
}
