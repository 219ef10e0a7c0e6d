import { useShallow } from 'zustand/react/shallow'
import { useFocusMusic } from './musicStore'

interface PlaybackPosition {
  /** The position grows with the time. While the track waits for data it stands still. */
  moves: boolean
  positionMs: number
  /** When the position was taken. */
  positionAt: number
  /** 0 while it is unknown. */
  durationMs: number
}

/** Returns what a screen needs to draw the position by itself, so that nobody has to ask the player again and again. */
export const usePlaybackPosition = () =>
  useFocusMusic(
    useShallow(
      ({ playing, buffering, positionMs, positionAt, durationMs }): PlaybackPosition => ({
        moves: playing && !buffering,
        positionMs,
        positionAt,
        durationMs,
      }),
    ),
  )

export function livePositionMs(position: PlaybackPosition, now = Date.now()) {
  const { moves, positionMs, positionAt, durationMs } = position
  const passed = moves ? Math.max(0, now - positionAt) : 0
  return Math.min(positionMs + passed, durationMs || Number.POSITIVE_INFINITY)
}

/** From 0 to 1; 0 while the duration is unknown. */
export const playedFraction = (position: PlaybackPosition) =>
  position.durationMs ? livePositionMs(position) / position.durationMs : 0
