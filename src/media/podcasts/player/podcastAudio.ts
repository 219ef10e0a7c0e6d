import { createStore } from 'zustand'
import { clamp } from '@/core/clamp'
import { minuteMs } from '@/core/time/durations'
import { isAnotherSounding, leaveSoundTurn, takeSoundTurn } from '../../soundTurn'
import {
  markPodcastFinished,
  podcastResumePosition,
  savePodcastPosition,
  usePodcastPlaybackStore,
} from '../data/playbackStore'
import { showInSystem, showPlayingInSystem, showPositionInSystem } from './systemControls'

const saveEveryMs = 2000
/** Until then a link is taken to work, and a newer one would only throw away what the element has loaded. */
const linkTrustMs = 10 * minuteMs
/** A file that is missing or broken must not have its link fetched without end. */
const renewalPauseMs = 60_000

interface PodcastAudioState {
  playing: boolean
  /** The sound waits for data, or for a fresh link. */
  busy: boolean
  /** In seconds. */
  position: number
  /** In seconds; 0 while it is unknown. */
  duration: number
  /** The sound can't be loaded, and a fresh link did not help. */
  isLost: boolean
}

interface PodcastAudioOptions {
  /** Names the podcast in the playback memory. */
  id: string
  seconds: number
  title: string
  artist: string
  /** Fetches a fresh link when the one that is loaded has ended. */
  renewLink: () => Promise<string | null>
  /** Called when the student plays the podcast for the first time. */
  onFirstPlay: () => void
}

/**
 * Plays one podcast. A new source stops an audio element without any event, so a link that is loaded is kept for as long
 * as it sounds, and a newer one is taken only at a later start, or when the old one has failed.
 */
export function createPodcastAudio({ id, seconds, title, artist, renewLink, onFirstPlay }: PodcastAudioOptions) {
  const state = createStore<PodcastAudioState>(() => ({
    playing: false,
    busy: false,
    position: podcastResumePosition(id),
    duration: seconds,
    isLost: false,
  }))
  const { getState: read, setState: change } = state
  let audio: HTMLAudioElement | null = null
  /** The newest link there is, and the one that the element has. */
  let latest: string | null = null
  let loaded: string | null = null
  let loadedAt = 0
  /** False until the element stands where the student stopped. */
  let isPlaced = false
  let isRenewing = false
  /** Whether to play once the fresh link has come. */
  let goesOn = false
  let renewedAt = Number.NEGATIVE_INFINITY
  let savedAt = 0
  let isSaving = false
  let wasPlayed = false
  let leaveSystem = () => {}

  function load(element: HTMLAudioElement, link: string) {
    loaded = link
    loadedAt = Date.now()
    isPlaced = false
    element.src = link
  }

  function keep(position: number, duration: number) {
    isSaving = true
    savePodcastPosition(id, position, duration)
    isSaving = false
    savedAt = Date.now()
  }

  function save(element: HTMLAudioElement) {
    // An element at its end still has a position there, but the podcast was heard.
    if (!element.ended && isPlaced && element.currentTime > 0) keep(element.currentTime, element.duration)
  }

  /** Goes to where the student stopped in another player of the same podcast, or in another window. */
  function follow(element: HTMLAudioElement) {
    const stop = usePodcastPlaybackStore.subscribe((now, before) => {
      element.playbackRate = now.speed
      const position = podcastResumePosition(id, now)
      const isMoved = position !== podcastResumePosition(id, before)
      if (isMoved && !isSaving && element.paused) change({ position })
    })
    change({ position: podcastResumePosition(id) })
    return stop
  }

  function start(element: HTMLAudioElement) {
    takeSoundTurn(element)
    const { position } = read()
    // It stands elsewhere if the student has listened in another player since.
    if (isPlaced && Math.abs(element.currentTime - position) > 1) element.currentTime = position
    change({ busy: true, isLost: false })
    if (!wasPlayed) onFirstPlay()
    wasPlayed = true
    leaveSystem = showInSystem({ title, artist, play, pause, skip: inSystem(skip), seek: inSystem(seek) })
    element.play().catch(() => {
      // A load that failed has an event of its own. What is left is a start that the browser refused.
      if (!element.paused || isRenewing) return
      leaveSoundTurn(element)
      change({ busy: false })
    })
  }

  /** The controls of the system still hold these when the student has gone on to music. */
  const inSystem = (move: (seconds: number) => void) => (seconds: number) => {
    if (audio && !isAnotherSounding(audio)) move(seconds)
  }

  async function renew(element: HTMLAudioElement) {
    if (Date.now() - renewedAt < renewalPauseMs) return giveUp(element)
    renewedAt = Date.now()
    isRenewing = true
    const fresh = await renewLink().catch(() => null)
    isRenewing = false
    if (audio !== element) return
    if (!fresh || fresh === loaded) return giveUp(element)
    latest = fresh
    load(element, fresh)
    if (goesOn) start(element)
  }

  function giveUp(element: HTMLAudioElement) {
    leaveSoundTurn(element)
    change({ busy: false, isLost: true })
  }

  function listen(element: HTMLAudioElement) {
    const on = (event: keyof HTMLMediaElementEventMap, react: () => void) =>
      element.addEventListener(event, () => audio === element && react())
    on('loadedmetadata', () => {
      const { duration } = element
      if (Number.isFinite(duration) && duration > 0) change({ duration })
      element.playbackRate = usePodcastPlaybackStore.getState().speed
      const { position } = read()
      if (position > 0 && position < read().duration) element.currentTime = position
      isPlaced = true
      change({ isLost: false })
    })
    on('play', () => {
      change({ playing: true })
      showPlayingInSystem(true)
    })
    on('playing', () => change({ busy: false }))
    on('waiting', () => change({ busy: true }))
    on('timeupdate', () => {
      // A new source reports its beginning before it is taken to where the student stopped.
      if (!isPlaced || element.ended) return
      change({ position: element.currentTime })
      if (element.paused || Date.now() - savedAt <= saveEveryMs) return
      save(element)
      showPlayingInSystem(true)
      showPositionInSystem(element)
    })
    on('pause', () => {
      change({ playing: false, busy: false })
      save(element)
      if (leaveSoundTurn(element)) showPlayingInSystem(false)
      else leaveSystem()
    })
    on('ended', () => {
      change({ playing: false, busy: false, position: 0 })
      markPodcastFinished(id)
    })
    on('error', () => {
      const { playing, busy } = read()
      goesOn = playing || busy
      change({ playing: false, busy: goesOn })
      void renew(element)
    })
  }

  function play() {
    if (!audio || !latest) return
    if (isRenewing) {
      goesOn = true
      return change({ busy: true })
    }
    const isOutdated = latest !== loaded && Date.now() - loadedAt > linkTrustMs
    if (audio.error || isOutdated) load(audio, latest)
    start(audio)
  }

  function pause() {
    if (!isRenewing) return audio?.pause()
    goesOn = false
    change({ busy: false })
  }

  function seek(wanted: number) {
    if (!audio || !Number.isFinite(wanted)) return
    const position = clamp(wanted, 0, read().duration || Number.POSITIVE_INFINITY)
    if (isPlaced) audio.currentTime = position
    change({ position })
    // While the sound is paused, nothing else would save it before the app is closed.
    keep(position, read().duration)
  }

  const skip = (by: number) => seek(read().position + by)

  return {
    state,
    play,
    pause,
    seek,
    skip,
    /** Takes the newest link. */
    setLink(link: string | null) {
      latest = link
      if (audio && link && !loaded) load(audio, link)
    },
    /** Makes the element. Returns the cleanup, after which the player can be opened again. */
    open() {
      const element = new Audio()
      element.preload = 'metadata'
      audio = element
      listen(element)
      if (latest) load(element, latest)
      const stopFollowing = follow(element)
      return () => {
        stopFollowing()
        save(element)
        element.pause()
        if (leaveSoundTurn(element)) showPlayingInSystem(false)
        leaveSystem()
        audio = null
        loaded = null
        isRenewing = false
        // Without a source the browser stops loading, and frees the element.
        element.removeAttribute('src')
        element.load()
        change({ playing: false, busy: false })
      }
    },
  }
}
