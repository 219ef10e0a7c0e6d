import { useEffect, useState } from 'react'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { LateMusicSheet } from '../sheet/LateMusicSheet'
import { ensureFocusMusic, startMusicQueue, toggleMusic, useFocusMusic } from '../store/musicStore'
import { moodStyles } from '../tracks/moodStyles'
import { useFocusTracks } from '../tracks/trackQueries'
import type { FocusMood } from '../tracks/trackRecords'
import { cleanTrackTitle } from '../tracks/trackTexts'
import { PlayingBars } from './PlayingBars'
import { preloadTrackCovers, TrackCover } from './TrackCover'

interface FocusMusicCardProps {
  mood: FocusMood
  /** Why the tutor suggests this mood. */
  why: string
  onPlay?: (trackId: string) => void
  onAskPodcast?: () => void
}

/** The card with which the tutor suggests music. */
export function FocusMusicCard({ mood, why, onPlay, onAskPodcast }: FocusMusicCardProps) {
  useEffect(ensureFocusMusic, [])
  const { data: list, isLoading } = useFocusTracks()
  const trackId = useFocusMusic(music => music.trackId)
  const playing = useFocusMusic(music => music.playing)
  const [picks, setPicks] = useState(0)
  const [isOpen, setOpen] = useState(false)

  if (isLoading) return <Skeleton rounded="lg" className="h-[92px]" />
  const tracks = list?.tracks ?? []
  const fitting = tracks.filter(track => track.mood === mood)
  const pool = fitting.length ? fitting : tracks
  const track = pool[picks % pool.length]
  if (!track) return null

  const isCurrent = trackId === track.id
  const plays = isCurrent && playing
  const { label, icon, color, quiet } = moodStyles[track.mood]

  const pickNext = () => {
    setPicks(picks + 1)
    if (plays) startMusicQueue(pool, pool[(picks + 1) % pool.length]?.id)
  }
  const togglePlay = () => {
    if (isCurrent) toggleMusic(pool)
    else startMusicQueue(pool, track.id)
    if (!plays) onPlay?.(track.id)
  }
  return (
    <section
      aria-label={`آهنگ ${label}`}
      className="flex items-center gap-2 rounded-vm-xl bg-surf p-3 shadow-vm-card"
      style={{ backgroundImage: `linear-gradient(110deg, ${quiet}, var(--vm-surf) 62%)` }}
    >
      <button
        type="button"
        aria-label="پخش‌کنندهٔ موسیقی"
        aria-haspopup="dialog"
        onPointerDown={() => preloadTrackCovers(tracks, list?.locked ?? [])}
        onClick={() => setOpen(true)}
        className="press-98 flex min-w-0 flex-1 items-center gap-3 rounded-vm-lg text-start"
      >
        <TrackCover track={track} size={60} />
        <span className="min-w-0 flex-1">
          <span className="flex items-center gap-1.5 font-extrabold text-[11px]" style={{ color }}>
            <Icon name={icon} size={13} className="shrink-0" />
            <span className="truncate">{`موسیقی تمرکز • ${label}`}</span>
            {plays && <PlayingBars playing className="shrink-0" />}
          </span>
          <span className="block truncate font-extrabold text-[14.5px] text-ink">{cleanTrackTitle(track.title)}</span>
          {why && fitting.length > 0 && (
            <span className="line-clamp-2 text-[12px] text-mut leading-relaxed">{why}</span>
          )}
        </span>
      </button>
      {pool.length > 1 && (
        <IconButton round tone="plain" label="یه آهنگ دیگه" onClick={pickNext}>
          <Icon name="shuffle" size={18} />
        </IconButton>
      )}
      <IconButton
        round
        size={44}
        label={plays ? 'مکث' : 'پخش'}
        onClick={togglePlay}
        className="bg-grad-brand text-on-brand inset-ring-0"
      >
        <Icon name={plays ? 'pause' : 'play'} size={18} className={plays ? undefined : 'translate-x-px'} />
      </IconButton>
      <LateMusicSheet open={isOpen} onClose={() => setOpen(false)} onAskPodcast={onAskPodcast} />
    </section>
  )
}
