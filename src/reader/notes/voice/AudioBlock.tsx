/*
 * Shows a recording in a note as a play button, a strip of peaks and a time. The audio element is
 * the source of truth: its events set the playing state and the position, and the strip and the
 * time are drawn from these. Presses and arrow keys on the strip go the other way, as a share of
 * the stored duration that `seek` turns into the element's time.
 */
import { type KeyboardEvent, type PointerEvent, useRef, useState } from 'react'
import { clamp } from '@/core/clamp'
import { minutesSecondsText } from '@/core/format/durations'
import { takeElementTurn } from '@/media/soundTurn'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import type { BlockAttributes, BlockViewProps } from '../blocks/blockAttributes'
import { ScaledBlock } from '../blocks/ScaledBlock'
import { useAssetUrl } from '../blocks/useAssetUrl'
import { peakCount } from './recordingMeasures'

/**
 * Stands in when no peaks were stored, as happens when a recording couldn't be decoded. The strip
 * then still shows progress and can be pressed.
 */
const evenPeaks = Array.from({ length: peakCount }, () => 0.35)

export function AudioBlock(view: BlockViewProps) {
  // The duration is the stored one, because the player knows none for a WebM recording.
  const { assetId, durationMs, peaks } = view.node.attrs as BlockAttributes<'audio'>
  const url = useAssetUrl(assetId)
  // It is null until the file's URL is there, because the audio element is rendered only with one.
  const player = useRef<HTMLAudioElement>(null)
  const [isPlaying, setIsPlaying] = useState(false)
  // At 0 while paused, the label shows the whole duration instead of the position.
  const [positionMs, setPositionMs] = useState(0)

  // Doesn't set the playing state itself on success. The element's play and pause events do, so a
  // pause from elsewhere also shows on the button.
  function toggle() {
    if (isPlaying) player.current?.pause()
    // A pause that comes before the sound has started rejects this promise.
    else player.current?.play().catch(() => setIsPlaying(false))
  }

  function seek(progress: number) {
    // Without a stored duration a share of the strip can't be turned into a time, so seeking does
    // nothing.
    if (!player.current || !durationMs) return
    // The element counts in seconds: a quarter of 60,000 ms becomes 15.
    player.current.currentTime = (progress * durationMs) / 1000
    // Moves the strip at once, without waiting for the element's next time update.
    setPositionMs(progress * durationMs)
  }

  return (
    <ScaledBlock kind="audio" view={view}>
      <div className="flex items-center gap-2.5 px-2.5 pt-2.5">
        <IconButton label={isPlaying ? 'مکث' : 'پخش'} tone="brand" round disabled={!url} onClick={toggle}>
          <Icon name={isPlaying ? 'pause' : 'play'} size={17} />
        </IconButton>
        <PeakStrip
          peaks={peaks.length ? peaks : evenPeaks}
          progress={durationMs ? clamp(positionMs / durationMs) : 0}
          onSeek={seek}
        />
        <span className="min-w-8 text-center text-[12.5px] text-mut tabular-nums">
          {minutesSecondsText(Math.round((isPlaying || positionMs > 0 ? positionMs : durationMs) / 1000))}
        </span>
      </div>
      {url && (
        // biome-ignore lint/a11y/useMediaCaption: the student's own recording has no transcript
        <audio
          ref={player}
          src={url}
          preload="metadata"
          onTimeUpdate={event => setPositionMs(event.currentTarget.currentTime * 1000)}
          onPlay={event => {
            takeElementTurn(event)
            setIsPlaying(true)
          }}
          onPause={() => setIsPlaying(false)}
          onEnded={() => {
            setIsPlaying(false)
            // Brings the label back to the whole duration and the strip back to its start.
            setPositionMs(0)
          }}
        />
      )}
    </ScaledBlock>
  )
}

interface PeakStripProps {
  peaks: number[]
  progress: number
  onSeek: (progress: number) => void
}

/** The recording starts at the strip's right edge. */
function PeakStrip({ peaks, progress, onSeek }: PeakStripProps) {
  function press(event: PointerEvent) {
    // Otherwise the editor would take the focus and open the keyboard.
    event.preventDefault()
    const strip = event.currentTarget.getBoundingClientRect()
    // Measured from the right edge: in a strip 200 px wide that ends at 300, a press at 250 gives
    // 0.25.
    onSeek(clamp((strip.right - event.clientX) / strip.width))
  }

  function step({ key }: KeyboardEvent) {
    // Left goes forward because the strip runs from right to left. A step is 5% of the recording,
    // which is 3 seconds of a minute.
    if (key === 'ArrowLeft' || key === 'ArrowRight') onSeek(clamp(progress + (key === 'ArrowLeft' ? 0.05 : -0.05)))
  }

  return (
    <div
      role="slider"
      tabIndex={0}
      aria-label="جای پخش"
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(progress * 100)}
      onPointerDown={press}
      onKeyDown={step}
      className="flex h-9 min-w-0 flex-1 cursor-pointer items-center gap-[0.8%]"
    >
      {peaks.map((peak, index) => (
        <span
          key={index}
          className={`flex-1 rounded-full ${index / peaks.length <= progress ? 'bg-brand-mark' : 'bg-ink/25'}`}
          style={{ height: `${Math.max(8, 100 * peak)}%` }}
        />
      ))}
    </div>
  )
}
