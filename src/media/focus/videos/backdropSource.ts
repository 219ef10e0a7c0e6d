import { useEffect, useState } from 'react'
import { useOnline } from '@/ui/env/signals'
import { stableSignedUrl } from '@/ui/media/signedUrl'
import { activeTrialVideoId, useBackdropSheetState, type VideoTrial } from './backdropSheetState'
import { readVideoFile, readVideoPoster, type SavedVideo } from './savedVideos'
import { useFocusVideoChoice } from './videoChoice'
import { initVideoDownloads, useVideoDownloads } from './videoDownloads'
import { useFocusVideos } from './videoQueries'
import type { FocusVideo } from './videoRecords'

interface BackdropSource {
  video: FocusVideo
  src: string
  poster: string | null
  /** The student is trying a locked video. */
  trial: boolean
}

interface BackdropSituation {
  trial: VideoTrial | null
  videoId: string | null
  catalogue: readonly FocusVideo[] | undefined
  saved: ReadonlyMap<string, SavedVideo>
  online: boolean
  /** The address that could not be played last. */
  failed: string | null
}

/** A link to play, or a video of which the device has a copy. */
type PlannedBackdrop = BackdropSource | { video: FocusVideo; src: null }

/** Decides what plays behind the clock. Null stands for the aurora. */
export function planBackdrop(situation: BackdropSituation, now = Date.now()): PlannedBackdrop | null {
  const { trial, videoId, catalogue, saved, online, failed } = situation
  const find = (id: string | null) => catalogue?.find(video => video.id === id)
  const tried = find(activeTrialVideoId(trial, now))
  if (tried?.preview_url) return playLink(tried, tried.preview_url, failed, true)
  if (videoId === null) return null

  const listed = find(videoId)
  if (online && catalogue && !listed?.url) return null
  const copy = saved.get(videoId)
  if (copy) return { video: listed ?? copy.video, src: null }
  return online && listed?.url ? playLink(listed, listed.url, failed, false) : null
}

/**
 * With every new signature the same video would load again, and fade into itself. So it keeps its link, unless that has
 * failed: the phone's clock may be wrong, or the network was lost for a moment.
 */
function playLink(video: FocusVideo, url: string, failed: string | null, trial: boolean): BackdropSource {
  const kept = stableSignedUrl(url)
  const poster = video.poster_url && stableSignedUrl(video.poster_url)
  return { video, src: kept === failed ? url : kept, poster, trial }
}

/** Returns what to play. `failed` is the address that could not be played last. */
export function useBackdropSource(failed: string | null): BackdropSource | null {
  const trial = useBackdropSheetState(sheet => sheet.trial)
  const videoId = useFocusVideoChoice(choice => choice.videoId)
  const catalogue = useFocusVideos().data?.videos
  const saved = useVideoDownloads(downloads => downloads.saved)
  const online = useOnline()
  useEffect(() => void initVideoDownloads(), [])

  const plan = planBackdrop({ trial, videoId, catalogue, saved, online, failed })
  const copy = useVideoCopy(plan?.src === null ? plan.video.id : null)
  const next = plan?.src === null ? copy && { ...copy, video: plan.video, trial: false } : plan

  const [playing, setPlaying] = useState(next)
  const goesOn = playing !== null && playing.src !== failed && isSamePlay(playing, plan, next)
  const source = goesOn ? playing : next
  if (source?.src !== playing?.src) setPlaying(source)
  return source
}

/**
 * A video that plays keeps its link, and with it what it has loaded, when the link is renewed. If it has just been saved,
 * its link plays on until the copy is open.
 */
function isSamePlay(playing: BackdropSource, plan: PlannedBackdrop | null, next: BackdropSource | null) {
  if (playing.video.id !== plan?.video.id) return false
  return next === null || (plan.src !== null && playing.trial === plan.trial && !playing.src.startsWith('blob:'))
}

/** Returns addresses for the device's copy of a video, and releases them when it is no longer wanted. */
function useVideoCopy(id: string | null) {
  const [copy, setCopy] = useState<{ id: string; src: string; poster: string | null } | null>(null)
  useEffect(() => {
    if (id === null) return
    let isWanted = true
    const addresses: string[] = []
    const addressOf = (file: Blob) => {
      const address = URL.createObjectURL(file)
      addresses.push(address)
      return address
    }
    void Promise.all([readVideoFile(id), readVideoPoster(id)]).then(([file, poster]) => {
      if (isWanted && file) setCopy({ id, src: addressOf(file), poster: poster ? addressOf(poster) : null })
    })
    return () => {
      isWanted = false
      setCopy(null)
      // The layer that shows them leaves first.
      setTimeout(() => addresses.forEach(URL.revokeObjectURL))
    }
  }, [id])
  return copy?.id === id ? copy : null
}
