import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useState } from 'react'
import { useStore } from 'zustand'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { Icon } from '@/ui/icons/Icon'
import { stepPodcastSpeed, usePodcastPlaybackStore } from '../data/playbackStore'
import { type Podcast, type PodcastHost, podcastTitle } from '../data/podcastRecords'
import { formatPodcastClock } from '../data/podcastTexts'
import { PodcastWaveform } from './PodcastWaveform'
import css from './player.module.css'
import { createPodcastAudio } from './podcastAudio'
import { SpeakerChips } from './SpeakerChips'

export interface PodcastPlayerHandle {
  playFrom: (seconds: number) => void
}

interface PodcastPlayerProps {
  podcast: Pick<Podcast, 'id' | 'title' | 'topic' | 'audio_url' | 'duration_ms' | 'waveform'>
  /** The host who speaks at the current position. */
  speaking: PodcastHost | null
  /** Fetches a fresh link when the old one has ended. */
  onExpired: () => Promise<string | null>
  onTime?: (seconds: number) => void
  onPlaying?: (playing: boolean) => void
  handle?: Ref<PodcastPlayerHandle>
  /** Shown by the system's media controls. */
  artist?: string
}

export const lostSoundText = 'صدای پادکست الان در دسترس نیست؛ کمی بعد دوباره سر بزن.'

/** Plays the sound of one podcast. Give it the podcast's id as its key. */
export function PodcastPlayer({
  podcast,
  speaking,
  onExpired,
  onTime,
  onPlaying,
  handle,
  artist = 'پادکست dazo • ولمور',
}: PodcastPlayerProps) {
  const { id, audio_url, duration_ms, waveform } = podcast
  const renewLink = useLatestCallback(onExpired)
  const [audio] = useState(() =>
    createPodcastAudio({
      id,
      seconds: (duration_ms ?? 0) / 1000,
      title: podcastTitle(podcast),
      artist,
      renewLink,
      onFirstPlay: () => trackEvent('podcast_play'),
    }),
  )
  const { playing, busy, position, duration, isLost } = useStore(audio.state)
  const [scrub, setScrub] = useState<number | null>(null)

  useEffect(() => audio.setLink(audio_url), [audio, audio_url])
  useEffect(audio.open, [audio])
  const tellTime = useEffectEvent(() => onTime?.(position))
  useEffect(() => tellTime(), [position])
  const tellPlaying = useEffectEvent(() => onPlaying?.(playing))
  useEffect(() => tellPlaying(), [playing])
  useImperativeHandle(handle, () => ({
    playFrom(seconds) {
      audio.seek(seconds)
      if (!playing) audio.play()
    },
  }))

  const shown = scrub ?? position
  const seek = (seconds: number) => {
    setScrub(null)
    audio.seek(seconds)
  }
  return (
    // The time runs from left to right, as on any other player.
    <div dir="ltr" className="flex flex-col gap-1">
      <PodcastWaveform
        bars={waveform}
        position={shown}
        duration={duration}
        onScrub={setScrub}
        onSeek={seek}
        onCancel={() => setScrub(null)}
      />
      <div className="flex justify-between text-[11px] text-faint tabular-nums">
        <span>{formatPodcastClock(shown * 1000)}</span>
        <span>{`-${formatPodcastClock(Math.max(0, duration - shown) * 1000)}`}</span>
      </div>
      <div className="mt-1 grid grid-cols-[1fr_auto_1fr] items-center">
        <SpeedButton />
        <div className="flex items-center gap-3">
          <SkipButton label="ده ثانیه عقب" icon="undo" onClick={() => audio.skip(-10)} />
          <button
            type="button"
            aria-label={playLabel(playing, position)}
            aria-busy={busy || undefined}
            onClick={playing || busy ? audio.pause : audio.play}
            className={`${css.play} press-92 relative grid size-14 place-items-center rounded-full`}
          >
            <Icon name={playing ? 'pause' : 'play'} size={24} className={playing ? undefined : 'translate-x-0.5'} />
            {busy && (
              <span
                aria-hidden
                className="absolute -inset-1 animate-spin rounded-full border-[2.5px] border-violet border-t-transparent"
              />
            )}
          </button>
          <SkipButton label="ده ثانیه جلو" icon="redo" onClick={() => audio.skip(10)} />
        </div>
        <SpeakerChips speaking={playing ? speaking : null} />
      </div>
      {isLost && (
        <p dir="rtl" role="status" className="mt-2 text-center text-[12px] text-mut leading-relaxed">
          {lostSoundText}
        </p>
      )}
    </div>
  )
}

function playLabel(playing: boolean, position: number) {
  if (playing) return 'مکث'
  return position > 0 ? `ادامه از ${formatPodcastClock(position * 1000)}` : 'پخش پادکست'
}

function SpeedButton() {
  const speed = usePodcastPlaybackStore(playback => playback.speed)
  return (
    <button
      type="button"
      aria-label="سرعت پخش"
      onClick={stepPodcastSpeed}
      className="press-92 h-9 min-w-13 justify-self-start rounded-full bg-ink/5 px-2.5 font-extrabold text-[12.5px] text-mut"
    >
      {`×${toPersianDigits(speed).replace('.', '٫')}`}
    </button>
  )
}

interface SkipButtonProps {
  label: string
  icon: 'undo' | 'redo'
  onClick: () => void
}

const SkipButton = ({ label, icon, onClick }: SkipButtonProps) => (
  <button
    type="button"
    aria-label={label}
    onClick={onClick}
    className="press-92 flex size-11 flex-col items-center justify-center rounded-full text-ink hover:bg-raised"
  >
    <Icon name={icon} size={19} />
    <span aria-hidden className="-mt-0.5 font-extrabold text-[9.5px] text-mut">
      ۱۰
    </span>
  </button>
)
