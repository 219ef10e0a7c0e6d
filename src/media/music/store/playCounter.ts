const countedAfterMs = 30_000

/**
 * Returns a function that takes each report of the player, and calls `onCount` once a track has played for 30 seconds.
 * Pauses don't count. A track is counted once while it stays the current one, however often it repeats.
 */
export function createPlayCounter(onCount: (trackId: string) => void) {
  let current: string | null = null
  let playedMs = 0
  let playingSince: number | null = null
  let isCounted = false
  let timer: ReturnType<typeof setTimeout> | undefined

  return function note(trackId: string | null, playing: boolean) {
    const now = performance.now()
    if (playingSince !== null) playedMs += now - playingSince
    playingSince = null
    clearTimeout(timer)
    if (trackId !== current) {
      current = trackId
      playedMs = 0
      isCounted = false
    }
    if (trackId === null || isCounted) return
    if (playedMs >= countedAfterMs) {
      isCounted = true
      onCount(trackId)
    } else if (playing) {
      playingSince = now
      timer = setTimeout(() => note(trackId, true), countedAfterMs - playedMs)
    }
  }
}
