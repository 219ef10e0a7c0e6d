/*
 * Shows the played and remaining time, redrawn by a second tick while the position moves and by
 * `heldMs` during a drag.
 */
import { useEffect, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { onEachSecond } from '@/study/timer/secondTicks'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { livePositionMs, usePlaybackPosition } from '../store/livePosition'
import { formatTrackDuration } from '../tracks/trackTexts'

/**
 * Takes milliseconds. A position slightly past the end gives zero, not a negative time.
 */
const timeText = (ms: number) => toPersianDigits(formatTrackDuration(Math.max(0, ms) / 1000))

/** The time that has played and the time that is left. `heldMs` takes the position's place while the student drags. */
export function PlaybackTimes({ heldMs }: { heldMs: number | null }) {
  const position = usePlaybackPosition()
  const { moves, positionMs, positionAt, durationMs } = position
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    // The difference is the clock time at which the track stood at zero, so ticks can follow the
    // track's own seconds.
    if (moves) return onEachSecond(positionAt - positionMs, true, () => setNow(Date.now()))
  }, [moves, positionAt, positionMs])

  // `now` dates from the last tick and may be older than a fresh position: with 5000 and 5400,
  // 5400 counts.
  const shownMs = heldMs ?? livePositionMs(position, Math.max(now, positionAt))
  return (
    <div
      dir="ltr"
      className={mergeClassNames(
        'flex justify-between font-bold text-[11.5px] tabular-nums',
        heldMs === null ? 'text-faint' : 'text-brand-text',
      )}
    >
      <span>{timeText(shownMs)}</span>
      <span>{durationMs ? `-${timeText(durationMs - shownMs)}` : '--:--'}</span>
    </div>
  )
}
