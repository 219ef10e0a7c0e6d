/** A track as the player takes it. */
export interface PlayerTrack {
  id: string
  url: string
  title: string
  artist: string
  coverUrl: string | null
}

/**
 * Why the current track failed: "expired" means that its link has ended and a fresh one is needed, "network" that the
 * device is offline, and "playback" anything else.
 */
export type PlayerError = 'playback' | 'network' | 'expired'

export interface FocusPlayerState {
  playing: boolean
  /** The track is loading, or waits for data. */
  buffering: boolean
  /** The current track's place in the queue as it was given; -1 without one. */
  index: number
  trackId: string | null
  volume: number
  shuffle: boolean
  error: PlayerError | null
  /** The position at the time `at`. While the track plays, readers add the time since then. */
  positionMs: number
  /** 0 while it is unknown. */
  durationMs: number
  at: number
}

export const idlePlayerState: FocusPlayerState = {
  playing: false,
  buffering: false,
  index: -1,
  trackId: null,
  volume: 0.8,
  shuffle: false,
  error: null,
  positionMs: 0,
  durationMs: 0,
  at: 0,
}

export interface FocusPlayer {
  /** Replaces the queue and makes the track at `startIndex` the current one. */
  setQueue(tracks: PlayerTrack[], startIndex: number, play: boolean): Promise<void>
  play(): Promise<void>
  pause(): Promise<void>
  /** Unloads the current track, and keeps the queue. */
  stop(): Promise<void>
  next(): Promise<void>
  previous(): Promise<void>
  /** Plays the track at this place of the queue. */
  seekToIndex(index: number): Promise<void>
  seekTo(positionMs: number): Promise<void>
  setVolume(volume: number): Promise<void>
  setShuffle(on: boolean): Promise<void>
  setRepeatOne(on: boolean): Promise<void>
  /** Returns the listener's cleanup. */
  subscribe(listener: (state: FocusPlayerState) => void): () => void
}
