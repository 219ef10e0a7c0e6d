/*
 * Shows one card for downloading the whole track list, with a single button that stops, downloads
 * or removes. Which of the three it is follows from the download store and the list, so the card
 * keeps no copy of that state. Single rows work on the same store, and a download started there
 * also changes this card. Removal is followed by a toast that can bring the tracks back by
 * downloading them again.
 */
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import { sum } from '@/core/sum'
import { useStrayTap } from '@/ui/activity/strayTaps'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { ToastIcon } from '@/ui/toast/ToastIcon'
import { showToast } from '@/ui/toast/toast'
import { downloadFraction, formatMegabytes } from '../../downloads/mediaDownload'
import {
  cancelTrackDownload,
  downloadTracks,
  removeAllSavedTracks,
  useMusicDownloads,
} from '../downloads/musicDownloads'
import type { FocusTrack } from '../tracks/trackRecords'

async function removeAllWithWayBack() {
  // Taken before the removal, since the store is the only source of these tracks here and the
  // toast's action needs them later.
  const tracks = [...useMusicDownloads.getState().saved.values()].map(record => record.track)
  await removeAllSavedTracks()
  showToast('آهنگ‌ها از گوشی پاک شدن', {
    id: 'music-removed-all',
    icon: <ToastIcon name="trash" />,
    duration: 5000,
    action: { label: 'برگردان', onClick: () => void downloadTracks(tracks) },
  })
}

/** Saves the whole list on the device, or removes it. */
export function OfflineCard({ tracks }: { tracks: FocusTrack[] }) {
  const { supported, saved, active } = useMusicDownloads()
  const unsaved = tracks.filter(track => !saved.has(track.id))
  // Leaves out what is already on its way, so that a track is not requested twice.
  const missing = unsaved.filter(track => !active.has(track.id))
  // Running downloads come first. Of 5 tracks with 3 saved, one active download gives "stop"; with
  // none active, the 2 missing ones give "download". "remove" is left for when all 5 are saved.
  const action = active.size ? 'stop' : missing.length ? 'download' : 'remove'
  const isStrayTap = useStrayTap(action)
  // Stands below the hooks, which have to run on each render.
  if (!supported || !tracks.length) return null

  const savedCount = tracks.filter(track => saved.has(track.id)).length
  // The mean of the fractions: 0.5 and 0.25 give 0.375, shown as 38 percent. With nothing active
  // this divides by zero, but the result is read only while something is.
  const progress = sum([...active.values()].map(downloadFraction)) / active.size

  const note = active.size
    ? `${toPersianDigits(active.size)} آهنگ در صف`
    : savedCount
      ? joinParts([
          `${toPersianDigits(savedCount)} از ${toPersianDigits(tracks.length)} آهنگ روی گوشی`,
          formatMegabytes(sum([...saved.values()].map(record => record.bytes))),
        ])
      : joinParts(['بی‌اینترنت هم پخش می‌شن', formatMegabytes(sum(unsaved.map(track => track.bytes)))])

  return (
    <div className="flex items-center gap-3 rounded-vm-xl bg-surf p-3.5 shadow-vm-card">
      <span className="grid size-10 shrink-0 place-items-center rounded-full bg-brand-quiet text-brand-text">
        <Icon name={unsaved.length ? 'download' : 'downloaded'} size={19} />
      </span>
      <span className="min-w-0 flex-1">
        <span className="block truncate font-extrabold text-[13.5px] text-ink">
          {active.size ? `در حال دانلود… ${toPersianDigits(Math.round(progress * 100))}٪` : 'پخش آفلاین'}
        </span>
        <span className="block text-[11.5px] text-faint leading-relaxed">{note}</span>
      </span>
      {action === 'stop' ? (
        <Button
          pill
          size="sm"
          variant="secondary"
          isFinal
          onClick={() => [...active.keys()].forEach(cancelTrackDownload)}
        >
          توقف
        </Button>
      ) : action === 'download' ? (
        <Button pill size="sm" variant="tonal" isFinal onClick={() => void downloadTracks(missing)}>
          دانلود همه
        </Button>
      ) : (
        // It comes by itself when the last download ends, where she may just be about to stop it.
        <Button
          pill
          size="sm"
          variant="secondary"
          isFinal
          onClick={event => isStrayTap(event, 'sudden') || void removeAllWithWayBack()}
        >
          پاک کردن
        </Button>
      )}
    </div>
  )
}
