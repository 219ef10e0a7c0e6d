import { type ReactNode, useEffect, useRef } from 'react'
import { playedFraction, usePlaybackPosition } from '../store/livePosition'
import { useFocusMusic } from '../store/musicStore'

interface PlaybackRingProps {
  size: number
  stroke?: number
  children: ReactNode
}

/**
 * Shows how much of the track has played. The ring is made of two halves that only turn, because the browser can do that
 * without drawing anything anew for as long as the track plays.
 */
export function PlaybackRing({ size, stroke = 2.5, children }: PlaybackRingProps) {
  const trackId = useFocusMusic(music => music.trackId)
  const position = usePlaybackPosition()
  const right = useRef<HTMLSpanElement>(null)
  const left = useRef<HTMLSpanElement>(null)

  useEffect(() => {
    const played = trackId ? playedFraction(position) : 0
    const leftMs = position.moves && played < 1 ? (1 - played) * position.durationMs : 0
    // The left half waits until the right one has turned all the way.
    const handOver = played < 0.5 ? (0.5 - played) / (1 - played) : 0
    const waiting = Math.max(0, 360 * (played - 0.5))
    const turns = [
      turnHalf(right.current, [Math.min(180, 360 * played), 180, 180], handOver, leftMs),
      turnHalf(left.current, [waiting, waiting, 180], handOver, leftMs),
    ]
    return () => {
      for (const turn of turns) turn?.cancel()
    }
  }, [trackId, position])

  const half = 'absolute inset-0 rounded-full border-brand-mark'
  return (
    <span className="relative grid shrink-0 place-items-center" style={{ width: size, height: size }}>
      <span aria-hidden className="absolute inset-0 rounded-full border-ink/12" style={{ borderWidth: stroke }} />
      <span aria-hidden className="absolute inset-0 [clip-path:inset(0_0_0_50%)]">
        <span ref={right} className={`${half} [clip-path:inset(0_50%_0_0)]`} style={{ borderWidth: stroke }} />
      </span>
      <span aria-hidden className="absolute inset-0 [clip-path:inset(0_50%_0_0)]">
        <span ref={left} className={`${half} [clip-path:inset(0_0_0_50%)]`} style={{ borderWidth: stroke }} />
      </span>
      {children}
    </span>
  )
}

/** Puts a half at the first angle, and lets it move on to the others for the rest of the track. */
function turnHalf(half: HTMLElement | null, angles: [number, number, number], handOver: number, leftMs: number) {
  if (!half) return
  const [now, middle, end] = angles.map(angle => `rotate(${angle}deg)`) as [string, string, string]
  half.style.transform = now
  if (leftMs <= 0) return
  return half.animate?.(
    { transform: [now, middle, end], offset: [0, handOver, 1] },
    { duration: leftMs, fill: 'forwards' },
  )
}
