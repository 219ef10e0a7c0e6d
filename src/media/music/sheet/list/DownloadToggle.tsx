/*
 * Renders the round button at the end of a track row that downloads the track, stops its download
 * or removes it from the device. All it shows is derived from the download store, so a tap only
 * calls a store function and the new look follows from the store's change. A removal is followed
 * by a toast that can undo it.
 */
import { Icon } from '@/ui/icons/Icon'
import { ProgressRing } from '@/ui/indicators/ProgressRing'
import { ToastIcon } from '@/ui/toast/ToastIcon'
import { showToast } from '@/ui/toast/toast'
import { downloadFraction } from '../../../downloads/mediaDownload'
import { cancelTrackDownload, downloadTrack, removeSavedTrack, useMusicDownloads } from '../../downloads/musicDownloads'
import type { FocusTrack } from '../../tracks/trackRecords'
import { cleanTrackTitle } from '../../tracks/trackTexts'

/**
 * Waits for the removal before the toast, so a removal that throws is not announced as done.
 * Undoing downloads the track again, as no copy is kept.
 */
async function removeWithWayBack(track: FocusTrack) {
  await removeSavedTrack(track.id)
  showToast('از گوشی پاک شد', {
    id: `music-removed-${track.id}`,
    description: cleanTrackTitle(track.title),
    icon: <ToastIcon name="trash" />,
    duration: 5000,
    action: { label: 'برگردان', onClick: () => void downloadTrack(track) },
  })
}

const labels = {
  active: 'توقف دانلود',
  saved: 'حذف از گوشی',
  failed: 'دانلود دوباره',
  none: 'دانلود برای پخش آفلاین',
}

/** Saves a track on the device, or removes it. */
export function DownloadToggle({ track }: { track: FocusTrack }) {
  const { id } = track
  const supported = useMusicDownloads(downloads => downloads.supported)
  // Picks out this track's own entry, so that the row does not have to follow the progress of
  // other downloads.
  const progress = useMusicDownloads(downloads => downloads.active.get(id))
  const isSaved = useMusicDownloads(downloads => downloads.saved.has(id))
  const hasFailed = useMusicDownloads(downloads => downloads.failed.has(id))
  if (!supported) return null

  // The order decides when several hold: a running download hides an earlier failure, and a saved
  // track shows as saved even if its id is also among the failed.
  const state = progress ? 'active' : isSaved ? 'saved' : hasFailed ? 'failed' : 'none'
  // A failed track and one never downloaded take the same path; only their label and the icon's
  // color differ.
  const tap = () => {
    if (state === 'active') cancelTrackDownload(id)
    else if (state === 'saved') void removeWithWayBack(track)
    else void downloadTrack(track)
  }
  return (
    <button
      type="button"
      aria-label={labels[state]}
      title={labels[state]}
      data-final
      onClick={tap}
      className="press-92 grid size-10 shrink-0 place-items-center rounded-full"
    >
      {progress ? (
        <ProgressRing value={downloadFraction(progress)} size={26} stroke={2.5}>
          <span className="block size-2 rounded-[2px] bg-brand-text" />
        </ProgressRing>
      ) : isSaved ? (
        <span className="grid size-7 place-items-center rounded-full bg-brand-quiet text-brand-text">
          <Icon name="downloaded" size={16} />
        </span>
      ) : (
        <Icon name="download" size={19} className={hasFailed ? 'text-danger' : 'text-faint'} />
      )}
    </button>
  )
}
