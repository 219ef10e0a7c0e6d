interface ShownSound {
  title: string
  artist: string
  play: () => void
  pause: () => void
  /** Moves by so many seconds. */
  skip: (seconds: number) => void
  seek: (seconds: number) => void
}

const skipSeconds = 10

/** Some browsers throw for an action that they don't know. */
function bind(action: MediaSessionAction, handler: MediaSessionActionHandler | null) {
  try {
    navigator.mediaSession.setActionHandler(action, handler)
  } catch {}
}

/** The podcast that was last shown. The music doesn't change this. */
let shown: MediaMetadata | null = null

/** Fills the controls of the lock screen and of headphones. Returns the cleanup. */
export function showInSystem({ title, artist, play, pause, skip, seek }: ShownSound) {
  const { mediaSession } = navigator
  if (!mediaSession || typeof MediaMetadata === 'undefined') return () => {}
  const metadata = new MediaMetadata({ title, artist })
  shown = metadata
  mediaSession.metadata = metadata
  bind('play', play)
  bind('pause', pause)
  bind('seekbackward', () => skip(-skipSeconds))
  bind('seekforward', () => skip(skipSeconds))
  bind('seekto', ({ seekTime }) => seekTime != null && seek(seekTime))
  // The music may have left these, and binds them again when it plays.
  bind('nexttrack', null)
  bind('previoustrack', null)
  return () => {
    // The next podcast may have filled them already.
    if (shown !== metadata) return
    for (const action of ['seekbackward', 'seekforward', 'seekto'] as const) bind(action, null)
    // The music fills the others for itself.
    if (mediaSession.metadata !== metadata) return
    mediaSession.metadata = null
    for (const action of ['play', 'pause'] as const) bind(action, null)
  }
}

/** Also tells the app that a reload would cut the sound off. */
export function showPlayingInSystem(playing: boolean) {
  if (navigator.mediaSession) navigator.mediaSession.playbackState = playing ? 'playing' : 'paused'
}

export function showPositionInSystem({ duration, currentTime, playbackRate }: HTMLMediaElement) {
  try {
    navigator.mediaSession.setPositionState({ duration, position: currentTime, playbackRate })
  } catch {}
}
