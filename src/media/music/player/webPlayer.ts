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
/** How long before its end a track has the next one fetched, and how long the two then sound together. */
const fetchAheadSeconds = 30
const overlapSeconds = 3
/** How soon the next track is asked for again after its line was cut. */
const retryAheadMs = 5000

/** Returns an object URL of the track's saved file, or null if the device has none. */
type LocalTrackResolver = (trackId: string) => Promise<string | null>

let resolveLocalTrack: LocalTrackResolver | null = null

/** The web player asks this before it loads a track, so that a saved one needs no network. */
export function setLocalTrackResolver(resolver: LocalTrackResolver) {
  resolveLocalTrack = resolver
}

/** Returns true if the link brings a sound of a kind that this browser can't play. */
async function isOfUnknownKind(link: string) {
  const { ok, headers, body } = await fetch(link)
  void body?.cancel()
  const type = headers.get('Content-Type') ?? ''
  return ok && /^(audio|video)\//.test(type) && !new Audio().canPlayType(type)
}

interface Source {
  element: HTMLAudioElement
  /** The object URL of a saved file. */
  localUrl: string | null
}

/** Plays the queue through one audio element, and through a second one while two tracks flow into each other. */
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
  /** The volume that the music has just now: less than the student's during an alert. */
  let level = volume
  /** The next track, which is fetched while the current one ends. */
  let ahead: (Source & { track: PlayerTrack; askedAt: number }) | null = null
  /** The track before, which fades while `rise` goes from 0 to 1. */
  let leaving: Source | null = null
  let rise = 1
  let fading: ReturnType<typeof setInterval> | undefined
  let spare: HTMLAudioElement | null = null
  /** Some browsers let only that element play which the student has started. */
  let mayOverlap = true
  /** The object URL of the saved file that is loaded. */
  let localUrl: string | null = null
  /** Counts loads and stops, so that a load that was overtaken while it waited can tell. */
  let generation = 0
  /** False after a pause, which may come while a track is looked up on the device. */
  let isWanted = false
  let waiting: ReturnType<typeof setTimeout> | undefined
  /** The id of a track that has failed, and whose kind the browser doesn't know. */
  let doubted: string | null = null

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
    level = duckedShare * volume
    applyVolume()
    setTimeout(() => {
      isDucked = false
      applyVolume()
    }, duckMs)
  }

  /** Until an alert is over, the music stays as low as it is. */
  function applyVolume() {
    if (!isDucked) level = volume
    if (audio) audio.volume = level * rise
    if (leaving) leaving.element.volume = level * (1 - rise)
  }

  function openAudio() {
    if (audio) return audio
    audio = openElement()
    applyVolume()
    window.addEventListener('velmor:duck', duck)
    return audio
  }

  function openElement() {
    const element = new Audio()
    element.preload = 'auto'
    const on = (event: keyof HTMLMediaElementEventMap, change?: () => void) =>
      element.addEventListener(event, () => {
        if (element !== audio) return
        change?.()
        publish()
      })
    on('playing', () => {
      doubted = null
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
    element.addEventListener('progress', () => {
      if (element === audio) awaitData(element)
    })
    element.addEventListener('timeupdate', () => {
      if (element === audio) void prepareNext(element)
    })
    on('ended', () => void (repeatOne || order.length === 1 ? replay(element) : step(1)))
    on('error', () => {
      // Taking the source away at a stop may be reported as an error too.
      if (!element.hasAttribute('src')) return
      fail(element)
      if (error === 'expired') void doubtTrack()
    })
    return element
  }

  function fail(element: HTMLAudioElement) {
    buffering = false
    if (localUrl || element.error?.code === MediaError.MEDIA_ERR_DECODE) error = 'playback'
    else error = navigator.onLine === false ? 'network' : 'expired'
  }

  /**
   * An element reports a sound that it can't play like a link that has ended, and fresh links would never help. Browsers
   * also play some kinds that they don't claim to know, so the track is given up only when it fails again.
   */
  async function doubtTrack() {
    const own = generation
    const track = queue[currentIndex()]
    if (!track || !(await isOfUnknownKind(track.url).catch(() => false))) return
    const isSecondTime = doubted === track.id
    doubted = track.id
    if (!isSecondTime || own !== generation || !error) return
    error = 'playback'
    publish()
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

  function unload({ element, localUrl }: Source) {
    element.pause()
    element.removeAttribute('src')
    element.load()
    if (localUrl) URL.revokeObjectURL(localUrl)
    spare = element
  }

  function dropAhead() {
    if (ahead) unload(ahead)
    ahead = null
  }

  /** Near the end of a track the next one is fetched, and then begins while the end still sounds. */
  async function prepareNext(current: HTMLAudioElement) {
    const left = current.duration - current.currentTime
    const next = followingTrack()
    if (!next || current.paused || !mayOverlap || !(left < fetchAheadSeconds)) return
    // While the student waits for the current track, the line is left to it.
    if (current.readyState < current.HAVE_FUTURE_DATA) return
    if (ahead?.track !== next || isLost(ahead)) await fetchAhead(next)
    else if (left < overlapSeconds && ahead.element.readyState >= ahead.element.HAVE_FUTURE_DATA) await flowInto(ahead)
  }

  /** The line was cut, or it is dead and nothing has come for long. */
  function isLost({ element, askedAt }: NonNullable<typeof ahead>) {
    const waitedMs = performance.now() - askedAt
    if (element.error) return waitedMs > retryAheadMs
    return element.readyState === element.HAVE_NOTHING && waitedMs > longestWaitMs
  }

  /** Returns undefined when the current track comes again. */
  const followingTrack = () =>
    repeatOne || order.length < 2 ? undefined : queue[order[(cursor + 1) % order.length] ?? -1]

  async function fetchAhead(track: PlayerTrack) {
    dropAhead()
    const source: typeof ahead = {
      element: spare ?? openElement(),
      localUrl: null,
      track,
      askedAt: performance.now(),
    }
    spare = null
    ahead = source
    const saved = (await resolveLocalTrack?.(track.id).catch(() => null)) ?? null
    if (ahead !== source) {
      if (saved) URL.revokeObjectURL(saved)
      return
    }
    source.localUrl = saved
    source.element.src = saved ?? track.url
  }

  async function flowInto(next: NonNullable<typeof ahead>) {
    if (!audio || !next.element.paused) return
    next.element.volume = 0
    const refusal = await next.element.play().then(
      () => null,
      (failure: DOMException) => failure.name,
    )
    if (refusal === 'NotAllowedError') mayOverlap = false
    // The student may have paused, or changed the order, meanwhile.
    if (refusal || ahead !== next || followingTrack() !== next.track) return next.element.pause()
    endOverlap()
    generation++
    leaving = { element: audio, localUrl }
    ;({ element: audio, localUrl } = next)
    ahead = null
    buffering = false
    error = null
    cursor = (cursor + 1) % order.length
    showInSystem(next.track)
    const startedAt = performance.now()
    const leftMs = 1000 * (leaving.element.duration - leaving.element.currentTime)
    rise = 0
    fading = setInterval(() => {
      rise = clamp((performance.now() - startedAt) / leftMs)
      if (rise === 1) endOverlap()
      else applyVolume()
    }, 50)
    publish()
  }

  function endOverlap() {
    clearInterval(fading)
    rise = 1
    if (leaving) unload(leaving)
    leaving = null
    applyVolume()
  }

  async function load(play: boolean) {
    const track = queue[currentIndex()]
    if (!track) return
    const own = ++generation
    isWanted = play
    dropAhead()
    endOverlap()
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
    if (isWanted) {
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
      isWanted = true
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
      isWanted = false
      // While it is paused nothing tells that the data has come.
      buffering = false
      endOverlap()
      ahead?.element.pause()
      audio?.pause()
      publish()
    },
    async stop() {
      generation++
      cursor = -1
      buffering = false
      error = null
      dropAhead()
      endOverlap()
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
