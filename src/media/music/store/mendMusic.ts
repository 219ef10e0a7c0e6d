import type { QueryClient } from '@tanstack/react-query'
import { minuteMs } from '@/core/time/durations'
import type { PlayerError } from '../player/playerState'
import { followsTimer, isFocusRunning } from './focusRound'
import {
  hasSavedTrack,
  isMusicOutdone,
  isMusicWanted,
  playMusicAgain,
  playSavedTrack,
  refreshMusicQueue,
  useFocusMusic,
} from './musicStore'
import { fetchTracksInTime } from './playableTracks'

/** Links that were fetched this recently can't have ended, so the line or the file is at fault. */
const freshLinksMs = minuteMs
const longestSilenceMs = 5 * minuteMs
const longestPauseMs = minuteMs

interface Silence {
  since: number
  wasFocusing: boolean
  tries: number
  /** The student expects no sound any more, so nothing is tried until music is started again. */
  isOver: boolean
}

// These outlive the root screen, which is closed while a page with an address of its own is open.
let silence: Silence | null = null
let renewedAt = Number.NEGATIVE_INFINITY
let isMending = false
let next: ReturnType<typeof setTimeout> | undefined

function cancel() {
  clearTimeout(next)
  next = undefined
}

/** A dead line looks like a link that has ended, as long as the browser believes that it is online. */
const isCutOff = (error: PlayerError | null) => error === 'network' || error === 'expired'

function mayPlay({ since, wasFocusing }: Silence) {
  const isHeld = useFocusMusic.getState().onlyWhileFocusing && wasFocusing && !isFocusRunning()
  // On a locked phone the line may come back only when the student returns, hours later.
  const isForgotten = Date.now() - since > longestSilenceMs && !followsTimer()
  return isMusicWanted() && !isHeld && !isForgotten && !isMusicOutdone()
}

/**
 * Brings music back that has lost its line or its links: with fresh links, or else with a track that the device has. As
 * long as neither is possible it tries again, with growing pauses and whenever the network returns. Returns its cleanup.
 */
export function mendMusic(client: QueryClient) {
  function check() {
    const { error, playing, buffering } = useFocusMusic.getState()
    if (!isCutOff(error)) {
      cancel()
      if (silence?.isOver || (playing && !buffering)) silence = null
      return
    }
    silence ??= { since: Date.now(), wasFocusing: isFocusRunning(), tries: 0, isOver: false }
    if (next || isMending || silence.isOver) return
    if (silence.tries) next = setTimeout(mend, Math.min(longestPauseMs, 2500 * 2 ** silence.tries))
    else void mend()
  }

  async function mend() {
    cancel()
    isMending = true
    const isFresh = performance.now() - renewedAt < freshLinksMs
    const list = await (isFresh || !navigator.onLine ? null : fetchTracksInTime(client, hasSavedTrack()))
    isMending = false
    if (!silence || !isCutOff(useFocusMusic.getState().error)) return
    const plays = mayPlay(silence)
    silence.tries++
    silence.isOver = !plays
    if (list) {
      renewedAt = performance.now()
      refreshMusicQueue(list.tracks, plays)
    } else if (plays && !playSavedTrack() && isFresh && navigator.onLine) {
      playMusicAgain()
    }
    check()
  }

  function onOnline() {
    if (next) void mend()
  }

  check()
  window.addEventListener('online', onOnline)
  const unsubscribe = useFocusMusic.subscribe(check)
  return () => {
    unsubscribe()
    window.removeEventListener('online', onOnline)
    cancel()
  }
}
