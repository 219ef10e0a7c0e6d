import type { QueryClient } from '@tanstack/react-query'
import { useStudyStore } from '@/study/data/store/studyStore'
import { followsTimer, isFocusRunning } from './focusRound'
import { mendMusic } from './mendMusic'
import { ensureFocusMusic, holdMusicForPause, resumeMusicForFocus, useFocusMusic } from './musicStore'
import { leaveMusicTurn, takeMusicTurn } from './musicTurn'
import { playableFocusTracks } from './playableTracks'

// These outlive the root screen, which is closed while a page with an address of its own is open. Music that the student
// paused by hand then stays silent when the root screen returns.
let wasRunning = false
let wasFollowing = false

/**
 * Starts and holds the music with the focus rounds, if the student wants that, and brings it back when it breaks off.
 * Returns its cleanup, which leaves the music as it is.
 */
export function followFocusRound(client: QueryClient) {
  async function resume() {
    if (!(await takeMusicTurn())) return
    const tracks = await playableFocusTracks(client)
    // The round may have ended while the list was on its way.
    if (followsTimer()) resumeMusicForFocus(tracks)
    else leaveMusicTurn()
  }

  function check() {
    const isRunning = isFocusRunning()
    const isFollowing = followsTimer()
    const { onlyWhileFocusing, playing } = useFocusMusic.getState()
    const [startsFollowing, stopsRunning] = [isFollowing && !wasFollowing, wasRunning && !isRunning]
    wasRunning = isRunning
    wasFollowing = isFollowing
    // The window that has played plays in the next round too, because a browser may refuse to start in another one. A
    // hidden window gives up its turn, so that the music comes from where the student starts the round.
    if (!onlyWhileFocusing || (stopsRunning && (!playing || document.hidden))) leaveMusicTurn()
    if (startsFollowing) void resume()
    if (stopsRunning) holdMusicForPause()
  }

  /** Without a network and saved tracks, a round began in silence. */
  function onOnline() {
    if (followsTimer() && !useFocusMusic.getState().queue.length) void resume()
  }

  ensureFocusMusic()
  check()
  window.addEventListener('online', onOnline)
  const stops = [useStudyStore.subscribe(check), useFocusMusic.subscribe(check), mendMusic(client)]
  return () => {
    window.removeEventListener('online', onOnline)
    for (const stop of stops) stop()
  }
}
