import { type CSSProperties, useRef } from 'react'
import { minutesSecondsText } from '@/core/format/durations'
import { Icon } from '@/ui/icons/Icon'
import type { CoachLabels } from '../tour/coachLabels'
import {
  type CoachNarration,
  type CoachVoiceStatus,
  coachVoicePositionMs,
  nextCoachVoiceRate,
  pauseCoachVoice,
  playCoachVoice,
  resumeCoachVoice,
  seekCoachVoice,
  useCoachVoice,
  useCoachVoiceStatus,
} from './coachVoice'
import { useWhileLive } from './useWhileLive'
import css from './voice.module.css'

const defaultBars = Array.from({ length: 40 }, (_, index) => 40 + 30 * Math.abs(Math.sin(1.7 * index)))

interface CoachVoiceBarProps {
  narration: CoachNarration
  labels: CoachLabels
}

/** The narration's player: a play button, a waveform for seeking, the time and the speed. */
export function CoachVoiceBar({ narration, labels }: CoachVoiceBarProps) {
  const { src, audio } = narration
  const { status, live } = useCoachVoiceStatus(narration)
  const rate = useCoachVoice(voice => voice.rate)
  const wave = useRef<HTMLButtonElement>(null)
  useWhileLive(status, () => {
    const positionMs = status === 'idle' ? 0 : status === 'ended' ? audio.ms : coachVoicePositionMs()
    wave.current?.style.setProperty('--played', `${Math.min(1, positionMs / audio.ms)}`)
  })

  const press = live
    ? pauseCoachVoice
    : status === 'idle' || status === 'error'
      ? () => playCoachVoice(src)
      : resumeCoachVoice
  const trouble = status === 'blocked' ? labels.listen : status === 'error' ? labels.unavailable : null
  const playLabel = trouble ?? (live ? labels.pause : status === 'ended' ? labels.replay : labels.play)
  const bars = audio.bars?.length ? audio.bars : defaultBars

  return (
    <div dir="ltr" className={css.bar}>
      <button
        type="button"
        aria-label={playLabel}
        title={playLabel}
        className={css.play}
        data-blocked={status === 'blocked' || undefined}
        onClick={press}
      >
        <Icon name={live ? 'pause' : status === 'ended' ? 'repeat' : 'play'} size={16} strokeWidth={2.4} />
      </button>
      <button
        ref={wave}
        type="button"
        // Seeking needs a pointer, so the waveform is hidden from screen readers. They have the play button.
        aria-hidden
        tabIndex={-1}
        className={css.wave}
        data-begun={status !== 'idle' || undefined}
        onClick={({ clientX, currentTarget }) => {
          const { left, width } = currentTarget.getBoundingClientRect()
          seekCoachVoice(src, Math.max(0, Math.min(1, (clientX - left) / width)) * audio.ms)
        }}
      >
        <Wave bars={bars} />
        <span className={css.lit}>
          <Wave bars={bars} />
        </span>
        <span className={css.head} />
      </button>
      {trouble ? (
        <span className={css.trouble}>{trouble}</span>
      ) : (
        <VoiceClock key={rate} status={status} lengthMs={audio.ms} rate={rate} />
      )}
      <button
        type="button"
        aria-label={`${labels.speed}: ${labels.rate(rate)}`}
        className={css.rate}
        data-fast={rate !== 1 || undefined}
        onClick={nextCoachVoiceRate}
      >
        <span key={rate}>{labels.rate(rate)}</span>
      </button>
    </div>
  )
}

/** Shows the elapsed time, or the full length when idle or ended. Both are adjusted for the playback rate. */
function VoiceClock({ status, lengthMs, rate }: { status: CoachVoiceStatus; lengthMs: number; rate: number }) {
  const clock = useRef<HTMLSpanElement>(null)
  useWhileLive(status, () => {
    const shownMs = status === 'idle' || status === 'ended' ? lengthMs : coachVoicePositionMs()
    clock.current!.textContent = minutesSecondsText(shownMs / rate / 1000)
  })
  return <span ref={clock} className={css.clock} />
}

const Wave = ({ bars }: { bars: number[] }) => (
  <span className={css.bars}>
    {bars.map((height, index) => (
      <i key={index} style={{ '--height': `${Math.max(18, height)}%` } as CSSProperties} />
    ))}
  </span>
)
