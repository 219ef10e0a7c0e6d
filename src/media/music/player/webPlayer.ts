import { clamp } from '@/core/clamp'
import { createEmitter } from '@/core/emitter'
import {
  type FocusPlayer,
  type FocusPlayerState,
  idlePlayerState,
  type PlayerError,
  type PlayerTrack,
} from './playerState'
import { playOrder } from './playOrder'

const duckedShare = 0.25
const duckMs = 3500
/** A dead connection reports no error. A slow one brings something within this time. */
const longestWaitMs = 15_000

/** Returns an object URL of the track's saved file, or null if the device has none. */
type LocalTrackResolver = (trackId: string) => Promise<string | null>

let resolveLocalTrack: LocalTrackResolver | null = null

/** The web player asks this before it loads a track, so that a saved one needs no network. */
export function setLocalTrackResolver(resolver: LocalTrackResolver) {
  resolveLocalTrack = resolver
}

/** Plays the queue through one audio element. */
export function createWebPlayer(): FocusPlayer {
  const states = createEmitter<FocusPlayerState>()
  let audio: HTMLAudioElement | null = null
  let queue: PlayerTrack[] = []
  let order: number[] = []
  /** The current track's place in the order; -1 without one. */
  let cursor = -1
  let volume = idlePlayerState.volume
  let shuffle = false
  let repeatOne = false
  let buffering = false
  let error: PlayerError | null = null
  let isDucked = false
  /** The object URL of the saved file that is loaded. */
  let localUrl: string | null = null
  /** Counts loads and stops, so that a load that was overtaken while it waited can tell. */
  let generation = 0
  let waiting: ReturnType<typeof setTimeout> | undefined

  const currentIndex = () => order[cursor] ?? -1

  function readState(): FocusPlayerState {
    const { duration = 0, currentTime = 0 } = audio ?? {}
    return {
      playing: audio !== null && !audio.paused && !audio.ended && error === null,
      buffering,
      index: currentIndex(),
      trackId: queue[currentIndex()]?.id ?? null,
      volume,
      shuffle,
      error,
      positionMs: Math.round(currentTime * 1000),
      durationMs: Number.isFinite(duration) ? Math.round(duration * 1000) : 0,
      at: Date.now(),
    }
  }

  function publish() {
    const state = readState()
    // The system shows this, and the app doesn't reload by itself while music plays.
    if (navigator.mediaSession) navigator.mediaSession.playbackState = state.playing ? 'playing' : 'paused'
    states.emit(state)
  }

  function duck() {
    if (isDucked || !audio) return
    isDucked = true
    audio.volume = duckedShare * volume
    setTimeout(() => {
      isDucked = false
      applyVolume()
    }, duckMs)
  }

  /** Until an alert is over, the element stays as low as it is. */
  function applyVolume() {
    if (audio && !isDucked) audio.volume = volume
  }

  function openAudio() {
    if (audio) return audio
    const element = new Audio()
    element.preload = 'auto'
    const on = (event: keyof HTMLMediaElementEventMap, change?: () => void) =>
      element.addEventListener(event, () => {
        change?.()
        publish()
      })
    on('playing', () => {
      buffering = false
      error = null
    })
    on('pause')
    on('durationchange')
    on('seeked')
    on('waiting', () => {
      buffering = true
      awaitData(element)
    })
    element.addEventListener('progress', () => awaitData(element))
    on('ended', () => void (repeatOne ? replay(element) : step(1)))
    on('error', () => {
      // Taking the source away at a stop may be reported as an error too.
      if (element.hasAttribute('src')) fail(element)
    })
    audio = element
    applyVolume()
    window.addEventListener('velmor:duck', duck)
    return element
  }

  function fail(element: HTMLAudioElement) {
    buffering = false
    if (localUrl || element.error?.code === MediaError.MEDIA_ERR_DECODE) error = 'playback'
    else error = navigator.onLine === false ? 'network' : 'expired'
  }

  /** Gives the track up when nothing more of it arrives. */
  function awaitData(element: HTMLAudioElement) {
    clearTimeout(waiting)
    waiting = setTimeout(() => {
      if (!buffering || localUrl) return
      fail(element)
      publish()
    }, longestWaitMs)
  }

  function releaseLocalUrl() {
    if (localUrl) URL.revokeObjectURL(localUrl)
    localUrl = null
  }

  /** A start may be refused, for instance because the student hasn't touched the page yet. That is no error. */
  const start = (element: HTMLAudioElement) => element.play().catch(() => {})

  function replay(element: HTMLAudioElement) {
    element.currentTime = 0
    return start(element)
  }

  async function load(play: boolean) {
    const track = queue[currentIndex()]
    if (!track) return
    const own = ++generation
    const saved = (await resolveLocalTrack?.(track.id).catch(() => null)) ?? null
    if (own !== generation) {
      if (saved) URL.revokeObjectURL(saved)
      return
    }
    const element = openAudio()
    releaseLocalUrl()
    localUrl = saved
    error = null
    element.src = saved ?? track.url
    showInSystem(track)
    if (play) {
      buffering = true
      awaitData(element)
      publish()
      await start(element)
      if (own !== generation) return
      if (element.paused || element.error) buffering = false
      if (element.error && !error) fail(element)
    }
    publish()
  }

  /** Fills the system's media controls. */
  function showInSystem({ title, artist, coverUrl }: PlayerTrack) {
    const session = navigator.mediaSession
    if (!session || typeof MediaMetadata === 'undefined') return
    try {
      session.metadata = new MediaMetadata({
        title,
        artist: artist || 'ولمور',
        album: 'موسیقی تمرکز',
        artwork: coverUrl ? [{ src: coverUrl, sizes: '512x512' }] : [],
      })
    } catch {
      // The browser refuses a cover whose address is broken, which must not keep the track from playing.
    }
    session.setActionHandler('play', () => void player.play())
    session.setActionHandler('pause', () => void player.pause())
    session.setActionHandler('nexttrack', () => void player.next())
    session.setActionHandler('previoustrack', () => void player.previous())
  }

  /** Moves in the order, whose ends are joined, and plays. */
  async function step(by: 1 | -1) {
    if (!order.length) return
    cursor = (cursor + by + order.length) % order.length
    await load(true)
  }

  const player: FocusPlayer = {
    async setQueue(tracks, startIndex, play) {
      queue = tracks
      const first = clamp(startIndex, 0, Math.max(0, tracks.length - 1))
      order = playOrder(tracks.length, shuffle, first)
      cursor = order.indexOf(first)
      await load(play)
    },
    async play() {
      // An element whose source has failed refuses to play for good, and one that has received nothing may be waiting for
      // a dead connection. So the track is loaded again.
      if (!audio?.hasAttribute('src') || error || audio.readyState === audio.HAVE_NOTHING) return load(true)
      // A podcast may have taken the system's controls over since.
      const track = queue[currentIndex()]
      if (track) showInSystem(track)
      await start(audio)
      publish()
    },
    async pause() {
      // While it is paused nothing tells that the data has come.
      buffering = false
      audio?.pause()
      publish()
    },
    async stop() {
      generation++
      cursor = -1
      buffering = false
      error = null
      if (audio) {
        audio.pause()
        audio.removeAttribute('src')
        audio.load()
      }
      releaseLocalUrl()
      publish()
      if (navigator.mediaSession) navigator.mediaSession.metadata = null
    },
    next: () => step(1),
    previous: () => step(-1),
    async seekToIndex(index) {
      const place = order.indexOf(index)
      if (place < 0) return
      cursor = place
      await load(true)
    },
    async seekTo(positionMs) {
      if (!audio?.hasAttribute('src')) return
      const end = Number.isFinite(audio.duration) ? audio.duration : Number.POSITIVE_INFINITY
      audio.currentTime = clamp(positionMs / 1000, 0, end)
      publish()
    },
    async setVolume(wanted) {
      volume = clamp(wanted)
      applyVolume()
      publish()
    },
    async setShuffle(on) {
      shuffle = on
      const current = Math.max(0, currentIndex())
      order = playOrder(queue.length, on, current)
      if (cursor >= 0) cursor = order.indexOf(current)
      publish()
    },
    async setRepeatOne(on) {
      repeatOne = on
    },
    subscribe(listener) {
      listener(readState())
      return states.subscribe(listener)
    },
  }
  return player
}
