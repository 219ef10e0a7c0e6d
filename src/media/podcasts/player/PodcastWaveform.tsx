import { clamp } from '@/core/clamp'
import { formatPodcastClock } from '../data/podcastTexts'
import css from './player.module.css'

const plainBars = Array.from({ length: 56 }, (_, index) => 18 + ((37 * index) % 23))

interface PodcastWaveformProps {
  /** Heights in percent. */
  bars: readonly number[]
  position: number
  duration: number
  /** Called while the student drags. */
  onScrub: (seconds: number) => void
  /** Called when the drag ends. */
  onSeek: (seconds: number) => void
  /** Called when it was no drag after all. */
  onCancel: () => void
}

/** Shows the sound and how much of it was played. An invisible range control over it sets the position. */
export function PodcastWaveform({ bars, position, duration, onScrub, onSeek, onCancel }: PodcastWaveformProps) {
  const played = duration > 0 ? clamp(position / duration) : 0
  const heights = bars.length ? bars : plainBars
  const seek = ({ currentTarget }: { currentTarget: HTMLInputElement }) => onSeek(Number(currentTarget.value))
  return (
    <div className={css.wave} data-base-ui-swipe-ignore>
      <Bars heights={heights} className="text-line-strong" />
      {/* Both layers move against each other, so that no bar has to be drawn again. */}
      <div className={css.played} style={{ translate: `${(played - 1) * 100}%` }}>
        <div style={{ translate: `${(1 - played) * 100}%` }}>
          <Bars heights={heights} className="text-violet" />
        </div>
      </div>
      <input
        type="range"
        aria-label="جای پخش"
        aria-valuetext={formatPodcastClock(position * 1000)}
        min={0}
        max={duration || 1}
        step={0.1}
        value={position}
        onChange={event => onScrub(event.currentTarget.valueAsNumber)}
        onPointerUp={seek}
        // The finger scrolls the page, although it has moved the value when it came down.
        onPointerCancel={onCancel}
        onKeyUp={event => event.key !== 'Tab' && seek(event)}
      />
    </div>
  )
}

const Bars = ({ heights, className }: { heights: readonly number[]; className: string }) => (
  <div aria-hidden className={`${css.bars} ${className}`}>
    {heights.map((height, index) => (
      <i key={index} style={{ height: `${Math.max(8, height)}%` }} />
    ))}
  </div>
)
