import { readText, removeStored, writeText } from '@/core/storage/localStore'
import { leaveSoundTurn, takeSoundTurn } from '@/media/soundTurn'
import { closeDuelAudio, ensureDuelAudio, fadeDuelAudio, getDuelAudio, playDuelNotes } from './duelAudio'
import {
  type DuelMusicMode,
  type DuelStinger,
  longestStingerMs,
  notesOfStep,
  notesOfStinger,
  stepSeconds,
} from './duelScore'

// The music under a duel's questions. A timer looks ahead and places each note on the audio clock, so that a late timer
// doesn't shift the rhythm.

const offKey = 'velmor.duel-music.off'
const tickMs = 50
const lookAheadSeconds = 0.2
const closeAfterMs = 2600
const halfBar = 8
/** Under the quiz's sounds, but loud enough for the speaker of a phone. */
const volumes = { turn: 1, rest: 0.7 }

let mode: DuelMusicMode = 'think'
let step = 0
/** On the audio clock. */
let nextStepAt = 0
let loop: ReturnType<typeof setInterval> | undefined
/** Ends the music or closes its output later. Whatever plays something new cancels it. */
let pendingEnd: ReturnType<typeof setTimeout> | undefined
let stingerEndsAt = 0
/** Another of the app's players has started over the music, which then stays silent until the next turn. */
let isInterrupted = false

const player = {
  pause() {
    isInterrupted = true
    stopLoop()
    fadeOut()
  },
}

export const isDuelMusicOn = () => readText(offKey) !== '1'

export function setDuelMusicOn(on: boolean) {
  if (on) {
    removeStored(offKey)
    isInterrupted = false
    ensureDuelAudio()
  } else {
    writeText(offKey, '1')
    stopLoop()
    fadeOut()
  }
}

/** Starts the music, or changes what plays at the next half bar. */
export function setDuelMusicMode(next: DuelMusicMode) {
  if (!isDuelMusicOn() || isInterrupted || !ensureDuelAudio()) return
  if (!loop) {
    clearTimeout(pendingEnd)
    takeSoundTurn(player)
    mode = next
    step = 0
    nextStepAt = 0
    loop = setInterval(scheduleDuelMusic, tickMs)
    fadeDuelAudio(volumes.turn, 0.6)
  } else if (next !== mode) {
    mode = next
    step = Math.ceil(step / halfBar) * halfBar
    fadeDuelAudio(next === 'rest' ? volumes.rest : volumes.turn, 0.25)
  }
}

function scheduleDuelMusic() {
  const context = getDuelAudio()?.context
  if (context?.state !== 'running') return
  const now = context.currentTime
  // Steps that were missed are left out. Otherwise they would all sound at once.
  if (nextStepAt < now) nextStepAt = now + 0.05
  while (nextStepAt < now + lookAheadSeconds) {
    playDuelNotes(notesOfStep(mode, step), nextStepAt)
    step += 1
    nextStepAt += stepSeconds(mode)
  }
}

/** Ends the loop. A phrase that still sounds, such as that of a win, is heard to its end. */
export function stopDuelMusic() {
  isInterrupted = false
  stopLoop()
  const leftMs = stingerEndsAt - performance.now()
  if (leftMs > 0) endLater(fadeOut, leftMs)
  else fadeOut()
}

function stopLoop() {
  clearInterval(loop)
  loop = undefined
  leaveSoundTurn(player)
}

function fadeOut() {
  fadeDuelAudio(0, 0.35)
  endLater(closeDuelAudio, closeAfterMs)
}

function endLater(end: () => void, ms: number) {
  clearTimeout(pendingEnd)
  pendingEnd = getDuelAudio() ? setTimeout(end, ms) : undefined
}

/** Plays a short phrase, over the music if it runs. */
export function playDuelStinger(kind: DuelStinger) {
  const audio = isDuelMusicOn() ? ensureDuelAudio() : null
  if (!audio) return
  stingerEndsAt = performance.now() + longestStingerMs
  if (!loop) {
    fadeDuelAudio(volumes.turn, 0.05)
    endLater(fadeOut, longestStingerMs)
  }
  playDuelNotes(notesOfStinger(kind), audio.context.currentTime + 0.05)
}
