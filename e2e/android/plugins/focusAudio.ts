/*
 * Plays the part of an audio player whose whole state is one object, replaced at each change and
 * handed out by `getState`. Moves between tracks go through one helper that looks the track up in
 * the queue, so `setQueue` has to come first.
 */
import type { ShellPlugin } from '../plugin'

interface Track {
  id: string
  url: string
}

/**
 * Remembers the queue, what plays, and which tracks are saved. A phone also reports each change by itself: a test sends
 * the event `stateChanged` with the answer to `getState`.
 */
export default (): ShellPlugin => {
  let queue: Track[] = []
  let state = { playing: false, index: -1, trackId: null as string | null, durationMs: 70_000, positionMs: 0 }
  const saved = new Set<string>()
  const goTo = (index: number, playing = true) => {
    // An index outside the queue, such as the -1 of `stop`, finds no track, so `trackId` becomes
    // null.
    state = { ...state, index, playing, trackId: queue[index]?.id ?? null, positionMs: 0 }
  }
  const turn = (playing: boolean) => () => {
    state = { ...state, playing }
  }
  return {
    name: 'FocusAudio',
    methods: {
      setQueue: ({ tracks, startIndex, play }: { tracks: Track[]; startIndex: number; play: boolean }) => {
        queue = tracks
        goTo(startIndex, play)
      },
      play: turn(true),
      pause: turn(false),
      stop: () => goTo(-1, false),
      next: () => goTo((state.index + 1) % queue.length),
      // Adding the length keeps the remainder from going negative: in a queue of three, index 0
      // gives (0 - 1 + 3) % 3 = 2.
      previous: () => goTo((state.index - 1 + queue.length) % queue.length),
      seekToIndex: ({ index }: { index: number }) => goTo(index),
      seekTo: ({ positionMs }: { positionMs: number }) => {
        state = { ...state, positionMs }
      },
      setVolume: () => {},
      setShuffle: () => {},
      setRepeat: () => {},
      getState: () => state,
      download: ({ id }: Track) => {
        saved.add(id)
        return { bytes: 290_000 }
      },
      downloaded: ({ tracks }: { tracks: Track[] }) => ({
        ids: tracks.map(track => track.id).filter(id => saved.has(id)),
      }),
      cancelDownload: () => {},
      removeDownload: ({ id }: Track) => void saved.delete(id),
    },
  }
}
