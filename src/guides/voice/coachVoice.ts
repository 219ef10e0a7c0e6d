import { z } from 'zod'
import { create } from 'zustand'
import { readStored, writeStored } from '@/core/storage/localStore'
import type { TourStepAudio } from '../guideRecords'

// Plays the narration of a tour's steps through one shared audio element, and stores the listening preferences.

/** A step's spoken text and its recording. `src` identifies the narration. */
export interface CoachNarration {
  text: string
  audio: TourStepAudio
  src: string
}

export type CoachVoiceStatus = 'idle' | 'loading' | 'playing' | 'paused' | 'ended' | 'blocked' | 'error'

interface CoachVoiceState {
  muted: boolean
  /** If true, the card shows the spoken words instead of its own text. */
  captions: boolean
  rate: number
  status: CoachVoiceStatus
  /** The URL of the narration that is loaded in the player. */
  src: string | null
}

const coachVoiceRates = [1, 1.25, 1.5, 1.75, 2]

const storageKey = 'velmor.coach.voice.v1'
const preferencesSchema = z.object({
  muted: z.boolean().catch(false),
  captions: z.boolean().catch(true),
  rate: z
    .number()
    .refine(rate => coachVoiceRates.includes(rate))
    .catch(1),
})

export const useCoachVoice = create<CoachVoiceState>()(() => ({
  ...(readStored(storageKey, preferencesSchema) ?? { muted: false, captions: true, rate: 1 }),
  status: 'idle',
  src: null,
}))

const voice = useCoachVoice.getState
const isLive = (status: CoachVoiceStatus) => status === 'playing' || status === 'loading'

export function useCoachVoiceStatus(narration: CoachNarration) {
  const status = useCoachVoice(({ src, status }) => (src === narration.src ? status : 'idle'))
  return { status, live: isLive(status) }
}

function setStatus(status: CoachVoiceStatus) {
  if (voice().status !== status) useCoachVoice.setState({ status })
}

function setPreference(change: Partial<z.output<typeof preferencesSchema>>) {
  useCoachVoice.setState(change)
  const { muted, captions, rate } = voice()
  writeStored(storageKey, { muted, captions, rate })
}

let player: HTMLAudioElement | null = null

function openPlayer(): HTMLAudioElement {
  if (player) return player
  const audio = new Audio()
  audio.preload = 'auto'
  audio.setAttribute('playsinline', '')
  audio.addEventListener('playing', () => setStatus('playing'))
  audio.addEventListener('waiting', () => {
    if (voice().status === 'playing') setStatus('loading')
  })
  audio.addEventListener('pause', () => {
    if (isLive(voice().status) && !audio.ended) setStatus('paused')
  })
  audio.addEventListener('ended', () => setStatus('ended'))
  audio.addEventListener('error', () => {
    if (voice().src) setStatus('error')
  })
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) audio.pause()
  })
  player = audio
  return audio
}

async function start(audio: HTMLAudioElement) {
  const { src, rate } = voice()
  setStatus('loading')
  audio.defaultPlaybackRate = rate
  audio.playbackRate = rate
  try {
    await audio.play()
  } catch (error) {
    const { name } = error as DOMException
    // An AbortError only means that a pause or another source interrupted `play()`.
    if (voice().src === src && name !== 'AbortError') setStatus(name === 'NotAllowedError' ? 'blocked' : 'error')
  }
}

/** Plays the narration from its beginning, unless the student has switched the voice off. */
export function playCoachVoice(src: string) {
  if (voice().muted) return
  const audio = openPlayer()
  if (audio.src === new URL(src, location.href).href && !audio.error) audio.currentTime = 0
  else audio.src = src
  useCoachVoice.setState({ src })
  void start(audio)
}

export function pauseCoachVoice() {
  player?.pause()
}

/** Resumes the narration. One that has ended starts again from the beginning. */
export function resumeCoachVoice() {
  if (!player) return
  if (player.ended) player.currentTime = 0
  void start(player)
}

export function stopCoachVoice() {
  if (voice().status !== 'idle' || voice().src) useCoachVoice.setState({ status: 'idle', src: null })
  player?.pause()
}

/** Seeks to a position in the narration and plays from there. */
export function seekCoachVoice(src: string, positionMs: number) {
  if (voice().muted) return
  const isOther = voice().src !== src
  if (isOther) playCoachVoice(src)
  const audio = openPlayer()
  const jump = () => {
    if (voice().src === src) audio.currentTime = positionMs / 1000
  }
  if (audio.readyState >= HTMLMediaElement.HAVE_METADATA) jump()
  else audio.addEventListener('loadedmetadata', jump, { once: true })
  if (!isOther && audio.paused) void start(audio)
}

export function setCoachVoiceMuted(muted: boolean) {
  if (muted) stopCoachVoice()
  setPreference({ muted })
}

export const toggleCoachCaptions = () => setPreference({ captions: !voice().captions })

export function nextCoachVoiceRate() {
  const rate = coachVoiceRates[(coachVoiceRates.indexOf(voice().rate) + 1) % coachVoiceRates.length]!
  setPreference({ rate })
  if (player) player.playbackRate = rate
}

/** Returns the playback position. */
export const coachVoicePositionMs = () => (player ? player.currentTime * 1000 : 0)

const preloaded = new Map<string, HTMLAudioElement>()

/** Preloads the narration of an upcoming step. */
export function preloadCoachVoice(src: string) {
  if (preloaded.has(src)) return
  const audio = new Audio()
  audio.preload = 'auto'
  audio.src = src
  preloaded.set(src, audio)
  if (preloaded.size > 4) preloaded.delete(preloaded.keys().next().value!)
}
