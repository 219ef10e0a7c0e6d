import type { QueryClient } from '@tanstack/react-query'
import { minuteMs } from '@/core/time/durations'
import { useStudyStore } from '@/study/data/store/studyStore'
import type { PlayerError } from '../player/playerState'
import { fetchFocusTracks } from '../tracks/trackQueries'
import {
  ensureFocusMusic,
  holdMusicForPause,
  refreshMusicQueue,
  resumeMusicForFocus,
  useFocusMusic,
} from './musicStore'
import { leaveMusicTurn, takeMusicTurn } from './musicTurn'
import { playableFocusTracks } from './playableTracks'

const renewalPauseMs = 60_000
const longestSilenceMs = 5 * minuteMs

const isFocusRunning = () => {
  const { phase, status } = useStudyStore.getState().timer
  return phase === 'focus' && status === 'running'
}

const followsTimer = () => useFocusMusic.getState().onlyWhileFocusing && isFocusRunning()

// These outlive the root screen, which is closed while a page with an address of its own is open. Music that the student
// paused by hand then stays silent when the root screen returns.
let wasRunning = false
let wasFollowing = false
let lastError: PlayerError | null = null
let renewedAt = Number.NEGATIVE_INFINITY
let isRenewing = false

/**
 * Starts and holds the music with the focus rounds, if the student wants that, and fetches fresh links when the player's
 * have ended. Returns its cleanup, which leaves the music as it is.
 */
export function followFocusRound(client: QueryClient) {
  async function resume() {
    if (!(await takeMusicTurn())) return
    const tracks = await playableFocusTracks(client)
    // The round may have ended while the list was on its way.
    if (followsTimer()) resumeMusicForFocus(tracks)
    else leaveMusicTurn()
  }

  async function renewLinks() {
    const wasFocusing = isFocusRunning()
    const failedAt = Date.now()
    renewedAt = performance.now()
    isRenewing = true
    const list = await fetchFocusTracks(client).catch(() => null)
    isRenewing = false
    const { error, onlyWhileFocusing } = useFocusMusic.getState()
    if (!list || error !== 'expired') return
    const isHeld = onlyWhileFocusing && wasFocusing && !isFocusRunning()
    // On a locked phone the list may come only when the student returns, hours later, and expects no sound any more.
    const isForgotten = Date.now() - failedAt > longestSilenceMs && !followsTimer()
    refreshMusicQueue(list.tracks, !isHeld && !isForgotten)
  }

  function check() {
    const isRunning = isFocusRunning()
    const isFollowing = followsTimer()
    const { error, onlyWhileFocusing, playing } = useFocusMusic.getState()
    const hasExpired = error === 'expired' && lastError !== 'expired'
    const [startsFollowing, stopsRunning] = [isFollowing && !wasFollowing, wasRunning && !isRunning]
    wasRunning = isRunning
    wasFollowing = isFollowing
    lastError = error
    // The window that has played plays in the next round too, because a browser may refuse to start in another one. A
    // hidden window gives up its turn, so that the music comes from where the student starts the round.
    if (!onlyWhileFocusing || (stopsRunning && (!playing || document.hidden))) leaveMusicTurn()
    if (startsFollowing) void resume()
    if (stopsRunning) holdMusicForPause()
    if (hasExpired && !isRenewing && performance.now() - renewedAt >= renewalPauseMs) void renewLinks()
  }

  ensureFocusMusic()
  check()
  const stops = [useStudyStore.subscribe(check), useFocusMusic.subscribe(check)]
  return () => {
    for (const stop of stops) stop()
  }
}
